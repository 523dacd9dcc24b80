#include "UiFramework/Shell/ControlWindow.h"

#include "Platform/System/Thread.h"
#include "Platform/Xml/Xml.h"
#include "UiFramework/Areas/ActionArea.h"
#include "UiFramework/Areas/IdentificationArea.h"
#include "UiFramework/Areas/NavigationArea.h"
#include "UiFramework/Areas/StatusArea.h"
#include "UiFramework/Areas/ToolbarArea.h"
#include "UiFramework/Views/IApplicationView.h"

#include <QKeyEvent>
#include <QScrollArea>
#include <QShowEvent>
#include <QSplitter>
#include <QStackedWidget>
#include <QVBoxLayout>

CControlWindow::CControlWindow(std::string uiId, std::unique_ptr<IUIEditModel> editModel)
    : m_controller(m_textProvider, std::move(uiId)), m_editModel(std::move(editModel))
{
    CreateAreas();
}

CControlWindow::~CControlWindow()
{
    // The windows around this one may be half destroyed.
    const System::AtEnd noEvents = System::TaskQueue::OfThisThread()->KeepLoopsStill();
    m_isGoing = true;
    m_controller.SetEditModel(nullptr);
    if (m_modelAttached)
        m_editModel->Detach();
    Unregister();
    m_controller.DeleteCustomDialogs();
    // They use the controller while they go.
    qDeleteAll(findChildren<QWidget*>(Qt::FindDirectChildrenOnly));
}

void CControlWindow::CreateAreas()
{
    m_areas.identification = new CIdentificationArea(m_controller, this);
    m_areas.toolbar = new CToolbarArea(m_controller, this);
    m_areas.splitter = new QSplitter(this);
    m_areas.navigation = new CNavigationArea(m_controller, m_areas.splitter);
    m_areas.views = new QStackedWidget(m_areas.splitter);
    m_areas.action = new CActionArea(m_controller, this);
    m_areas.status = new CStatusArea(m_controller, this);
    m_controller.SetAreas(m_areas);

    // Shown while there is no view.
    m_areas.views->addWidget(new QWidget);
    m_areas.splitter->setChildrenCollapsible(false);

    auto* const layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    layout->addWidget(m_areas.identification);
    layout->addWidget(m_areas.toolbar);
    layout->addWidget(m_areas.splitter, 1);
    layout->addWidget(m_areas.action);
    layout->addWidget(m_areas.status);
}

bool CControlWindow::Init(const std::string& systemTag, const std::string& functionCall,
                          const Com::Ptr<Com::IUnknown>& dtm, Com::IUnknown& control)
{
    if (m_modelAttached)
        return false;
    // Notifications may come from the registration on; they wait until all is built.
    m_controller.Suspend();
    const System::AtEnd resume([this] { m_controller.Resume(); });
    m_systemTag = systemTag;
    m_baseServices = dtm.As<Fdt::IDTMBaseServices>();
    m_textProvider.SetBaseServices(m_baseServices);
    const bool registered = Register(control);
    try
    {
        InitializeUI(functionCall, dtm);
    }
    catch (...)
    {
        Unregister();
        throw;
    }
    return registered;
}

bool CControlWindow::Register(Com::IUnknown& control)
{
    if (!m_baseServices)
        return false;
    Com::VARIANT_BOOL locked = Com::VARIANT_FALSE;
    const Com::HRESULT result = m_baseServices->RegisterActiveXControl(
        Com::Bstr(m_controller.GetUiId()).Get(), Com::Bstr(m_systemTag).Get(), &control, Com::VARIANT_TRUE, &locked);
    if (Com::Failed(result))
        m_baseServices.Reset();
    m_controller.SetDataSetLocked(Com::Succeeded(result) && locked == Com::VARIANT_TRUE);
    return Com::Succeeded(result);
}

void CControlWindow::Unregister()
{
    if (!m_baseServices)
        return;
    Com::VARIANT_BOOL done = Com::VARIANT_FALSE;
    m_baseServices->UnregisterActiveXControl(Com::Bstr(m_systemTag).Get(),
                                             Com::ToVariantBool(m_controller.IsDataSetLocked()), &done);
    m_controller.SetDataSetLocked(false);
    m_baseServices.Reset();
}

void CControlWindow::InitializeUI(const std::string& functionCall, const Com::Ptr<Com::IUnknown>& dtm)
{
    ApplyDTMInfo();
    m_modelAttached = true;
    m_editModel->Attach(m_controller, m_textProvider, dtm, m_systemTag);
    m_editModel->SetFunctionCall(functionCall);
    m_controller.SetEditModel(m_editModel.get());
    m_editModel->Start();
    PositionSplitter();
    if (m_controller.GetActiveViewId() == noView)
        m_areas.navigation->SelectView(m_areas.navigation->GetFirstView());
    m_areas.navigation->setFocus();
}

void CControlWindow::ApplyDTMInfo()
{
    Com::Bstr text;
    if (!m_baseServices || Com::Failed(m_baseServices->GetDTMInfo(text.Receive())))
        return;
    const Xml::Document document = Xml::Document::Parse(text.Text());
    if (!document)
        return;
    const Xml::Node info = document.Root();
    if (const auto description = info.Attribute("deviceDescription"); description && !description->empty())
        m_areas.identification->SetLine2Text(m_textProvider.TranslateText(*description));
    m_areas.status->SetConnectionState(info.Attribute("state").value_or(""));
    m_areas.status->SetUserRole(info.Attribute("userLevel").value_or(""));
    m_controller.ApplyDTMInfo(info);
}

void CControlWindow::PositionSplitter()
{
    const int tree = static_cast<int>(width() * m_controller.GetSplitterProportion());
    m_areas.splitter->setSizes({tree, width() - tree});
}

void CControlWindow::showEvent(QShowEvent* event)
{
    QWidget::showEvent(event);
    // Only now the frame has given the window its size. Later on the user has moved the bar.
    if (!std::exchange(m_wasShown, true))
        PositionSplitter();
}

void CControlWindow::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_F1)
        m_controller.RequestHelp();
    else
        QWidget::keyPressEvent(event);
}

bool CControlWindow::focusNextPrevChild(bool next)
{
    const bool moved = QWidget::focusNextPrevChild(next);
    // A scroll area does so itself only while the Tab key moves within it.
    QWidget* const focused = focusWidget();
    for (QWidget* widget = focused; moved && widget && widget != this; widget = widget->parentWidget())
        if (auto* const area = qobject_cast<QScrollArea*>(widget))
            area->ensureWidgetVisible(focused);
    return moved;
}

bool CControlWindow::PrepareToRelease()
{
    if (!m_modelAttached)
        return true;
    // The field that is being typed in counts.
    if (IApplicationView* const view = m_controller.GetView(m_controller.GetActiveViewId()))
        view->Commit();
    if (!m_editModel->CanClose())
        return false;
    m_controller.SetEditModel(nullptr);
    m_modelAttached = false;
    m_editModel->Detach();
    Unregister();
    return true;
}
