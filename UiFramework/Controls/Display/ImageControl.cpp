#include "UiFramework/Controls/Display/ImageControl.h"

#include "UiFramework/Basics/Button.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/UIEvents.h"
#include "UiFramework/Basics/ValueConversions.h"
#include "UiFramework/Basics/XmlHelpers.h"
#include "UiFramework/Controls/Parts.h"
#include "UiFramework/Icons/Icons.h"

#include <QLabel>
#include <QVBoxLayout>
#include <stdexcept>

CFdtImageControl::CFdtImageControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : CFdtControlBase(layout, controller, view)
{
    const auto actionId =
        static_cast<std::int32_t>(ParseULongUnchecked(SelectNodeValue(layout.element, "./@actionId", "-1")));
    auto* const content = new QVBoxLayout(this);
    content->setContentsMargins(0, 0, 0, 0);
    if (actionId == noAction)
        content->addWidget(m_label = new QLabel(this));
    else
    {
        content->addWidget(m_button = new CButton(this));
        m_button->setFlat(true);
        m_button->setAccessibleName(QString::fromStdString(layout.label));
        connect(m_button, &QPushButton::clicked, this, [this, actionId] {
            CActionEvent event(actionId);
            Controller().DispatchEvent(event);
        });
    }
    if (!Load(layout.element))
        throw std::runtime_error("There is no such picture");
    UpdateReadOnly();
}

void CFdtImageControl::SetFromControlData(const Xml::Node& controlData)
{
    Load(controlData);
    m_enabled = ReadFlag(controlData, "enabled", true);
    UpdateReadOnly();
}

void CFdtImageControl::UpdateReadOnly()
{
    if (m_button)
        m_button->setEnabled(GetLayout().enabled && m_enabled && Controller().IsEditable());
}

bool CFdtImageControl::Load(const Xml::Node& element)
{
    const std::string path = SelectNodeValue(element, "./@imagePath");
    QPixmap picture =
        path.empty() ? LoadPicture(ParseULongUnchecked(SelectNodeValue(element, "./@resourceId"))) : LoadPicture(path);
    if (picture.isNull())
        return false;
    const auto width = static_cast<int>(ParseULongUnchecked(SelectNodeValue(element, "./@width")));
    const auto height = static_cast<int>(ParseULongUnchecked(SelectNodeValue(element, "./@height")));
    if (width > 0 && height > 0)
        picture = picture.scaled(width, height, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    if (m_label)
        m_label->setPixmap(picture);
    else
    {
        m_button->setIcon(picture);
        m_button->setIconSize(picture.size());
    }
    return true;
}
