/*
 * Shows the state of a device and its data as a row of small panes, which the setters fill.
 * Reports from the core arrive as an XML element in ApplyDTMInfo, which hands its attributes on to
 * the setters concerned; the rest comes in through the public setters. Those for connection, data
 * set, role and diagnosis keep the last value they were given, and Translate feeds it back to them
 * to get the texts in a new language. A left click on the diagnosis goes the other way, to the
 * controller as an event.
 */
#include "UiFramework/Areas/StatusArea.h"

#include "UiFramework/Areas/TextLine.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"
#include "UiFramework/Basics/UIEvents.h"
#include "UiFramework/Basics/XmlHelpers.h"
#include "UiFramework/Icons/Icons.h"

#include <QMouseEvent>
#include <QProgressBar>
#include <chrono>
#include <iterator>
#include <utility>

namespace
{
struct NamedText
{
    std::string_view name;
    UiText textId;
};

constexpr NamedText UserRoles[] = {
    {"observer", UiText::Observer},           {"operator", UiText::Operator},
    {"maintenance", UiText::Maintenance},     {"planningEngineer", UiText::PlanningEngineer},
    {"administrator", UiText::Administrator}, {"oemService", UiText::OemService},
};

struct ConnectionText
{
    std::string_view state;
    IconKey icon;
    UiText textId;
};

// The "Aborted" row also serves SetConnectionState, which puts that name in place of others while
// the device does not answer.
constexpr ConnectionText Connections[] = {
    {"Online", IconKey::Connected, UiText::Connected},
    {"GoingOnline", IconKey::Connecting, UiText::Connecting},
    {"GoingOffline", IconKey::Disconnecting, UiText::Disconnecting},
    {"CommunicationSet", IconKey::StandBy, UiText::StandBy},
    {"Aborted", IconKey::Disturbed, UiText::Disturbed},
};
// Shown for a state that has no row above, an empty one included.
constexpr ConnectionText NotConnected{"", IconKey::Disconnected, UiText::Disconnected};

struct DiagnosisText
{
    IconKey icon;
    UiText textId;
};

// In the order of `DiagnosisState`.
constexpr DiagnosisText Diagnoses[] = {
    {IconKey::DiagnosisOff, UiText::DiagnosisOff},
    {IconKey::DiagnosisFailure, UiText::Failure},
    {IconKey::DiagnosisFunctionalCheck, UiText::FunctionalCheck},
    {IconKey::DiagnosisOffSpecification, UiText::OffSpecification},
    {IconKey::DiagnosisMaintenanceRequired, UiText::MaintenanceRequired},
    {IconKey::DiagnosisOk, UiText::DiagnosisOk},
};

// By which the events name it.
constexpr std::int32_t DiagnosisPane = 6;
}

// The panes line up in the order in which the header declares the members, as C++ initialises them
// in that order and AddPane appends. Moving a member there moves its pane.
CStatusArea::CStatusArea(IUIController& controller, QWidget* parent)
    : QStatusBar(parent), m_controller(controller), m_connection(AddPane()), m_activity(AddPane()),
      m_editTarget(AddPane()), m_dataSet(AddPane()), m_valueState(AddPane()), m_directMode(AddPane()),
      m_diagnosis(AddPane()), m_userRole(AddPane()), m_progress(new QProgressBar(this)), m_info(AddPane(1))
{
    setSizeGripEnabled(false);

    // Keeps its place, so that its neighbours stand still.
    m_activity->SetIcon(GetIcon(IconKey::Communicating));
    // The size hint counts an icon only while there is one, so the width is taken before the icon
    // is cleared again.
    m_activity->setFixedWidth(m_activity->sizeHint().width());
    m_activity->SetIcon({});
    m_activity->show();
    m_activityEnd.setSingleShot(true);
    m_activityEnd.setInterval(std::chrono::milliseconds(100));
    connect(&m_activityEnd, &QTimer::timeout, this, [this] { m_activity->SetIcon({}); });

    m_diagnosis->installEventFilter(this);
    EnableDiagnosisClick(true);
    m_progress->setMaximumWidth(160);
    // Eight panes stand before it, at 0 to 7, so the bar lands between the user role and the info
    // text, which moves on to 9.
    insertWidget(8, m_progress);
    m_progress->hide();
    // Takes the room that the others leave.
    m_info->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    // SetInfoText does not show its pane, so that is done here once.
    m_info->show();
}

CTextLine* CStatusArea::AddPane(int stretch)
{
    auto* const pane = new CTextLine(this);
    addWidget(pane, stretch);
    // Takes no room until a setter has something to show.
    pane->hide();
    return pane;
}

QString CStatusArea::Text(UiText id) const
{
    // Asked for anew at each call, which is what lets Translate pick up another language.
    return QString::fromStdString(m_controller.GetTextProvider().GetTextById(id));
}

void CStatusArea::ShowText(CTextLine& pane, IconKey icon, UiText textId) const
{
    pane.SetIcon(GetIcon(icon));
    pane.SetText(Text(textId));
    pane.show();
}

// The text goes into the tool tip alone, so the pane stays as narrow as its icon. CTextLine also
// uses it as the accessible name.
void CStatusArea::ShowIcon(CTextLine& pane, IconKey icon, UiText toolTipId) const
{
    pane.SetIcon(GetIcon(icon));
    pane.SetToolTip(Text(toolTipId));
    pane.show();
}

// An empty value leaves its pane as it is, so a report may carry just what has changed. The
// language comes last, so that Translate works on the states of this same report.
void CStatusArea::ApplyDTMInfo(const Xml::Node& info)
{
    if (const std::string state = SelectNodeValue(info, "//@state"); !state.empty())
        SetConnectionState(state);
    if (const std::string state = SelectNodeValue(info, "//@dataSetState"); !state.empty() && !m_hidesDataSet)
        SetDataSetState(state);
    if (const std::string communicating = SelectNodeValue(info, "//@isCommunicating"); !communicating.empty())
        SetCommunicating(communicating == "1");
    if (SelectNodeValue(info, "//@languageChanged") == "1")
        Translate();
}

void CStatusArea::Translate()
{
    SetConnectionState(m_shownConnection);
    SetDataSetState(m_shownDataSet);
    SetUserRole(m_shownRole);
    SetDiagnosisState(m_shownDiagnosis);
}

void CStatusArea::SetConnectionState(std::string_view state)
{
    // Keeps what was reported, not the "Aborted" that may replace it below. "Online" without an
    // answer shows as disturbed, and SetAnswering(true) can then bring back connected without a
    // new report.
    m_shownConnection = state;
    // The core leaves a device that does not answer, and tries again later.
    if ((state == "Online" || state == "CommunicationSet") && !m_isAnswering)
        state = "Aborted";
    const ConnectionText* shown = &NotConnected;
    for (const ConnectionText& connection : Connections)
        if (connection.state == state)
            shown = &connection;
    ShowText(*m_connection, shown->icon, shown->textId);
}

void CStatusArea::SetAnswering(bool answers)
{
    // Redraws only on a change; the exchange stores the new value before SetConnectionState reads
    // it.
    if (std::exchange(m_isAnswering, answers) != answers)
        SetConnectionState(m_shownConnection);
}

void CStatusArea::SetDataSetState(std::string_view state)
{
    // Stored even when nothing is shown for it, so that Translate repeats the latest state and not
    // an older one.
    m_shownDataSet = state;
    if (state == "validModified" || state == "invalidModified")
        ShowIcon(*m_dataSet, IconKey::DataSetDiffers, UiText::DataSetDiffers);
    else
        m_dataSet->hide();
}

void CStatusArea::SetCommunicating(bool communicating)
{
    if (!communicating)
    {
        // The tool tip goes at once, the icon only when the timer runs out. A further report of
        // this kind starts the 100 ms again.
        m_activity->SetToolTip({});
        m_activityEnd.start();
        return;
    }

    // Otherwise a timer still running from the last pause would clear the icon set below.
    m_activityEnd.stop();
    // An empty pane starts with Communicating; each further report while an icon is up swaps it.
    // Three in a row give Communicating, CommunicatingAgain, Communicating.
    m_activityAlternates = !m_activity->Icon().isNull() && !m_activityAlternates;
    ShowIcon(*m_activity, m_activityAlternates ? IconKey::CommunicatingAgain : IconKey::Communicating,
             UiText::Communicating);
}

void CStatusArea::SetUserRole(std::string_view level)
{
    m_shownRole = level;
    // Hidden first, so that a level without a match does not leave the former role on show.
    m_userRole->hide();
    for (const NamedText& role : UserRoles)
        if (role.name == level)
        {
            m_userRole->SetText(Text(role.textId));
            m_userRole->show();
        }
}

void CStatusArea::SetInfoText(const std::string& text)
{
    m_info->SetText(QString::fromStdString(text));
}

void CStatusArea::SetEditTarget(EditTarget target)
{
    // The three locked targets share one icon; only the text tells them apart.
    switch (target)
    {
    case EditTarget::DataSet:
        return ShowText(*m_editTarget, IconKey::DataSet, UiText::DataSet);
    case EditTarget::DataSetLocked:
        return ShowText(*m_editTarget, IconKey::Locked, UiText::DataSetLocked);
    case EditTarget::Device:
        return ShowText(*m_editTarget, IconKey::Device, UiText::Device);
    case EditTarget::DeviceLocked:
        return ShowText(*m_editTarget, IconKey::Locked, UiText::DeviceLocked);
    case EditTarget::DeviceAndDataSet:
        return ShowText(*m_editTarget, IconKey::DeviceAndDataSet, UiText::DeviceAndDataSet);
    case EditTarget::DeviceAndDataSetLocked:
        return ShowText(*m_editTarget, IconKey::Locked, UiText::DeviceAndDataSetLocked);
    }
}

void CStatusArea::SetDirectMode(bool direct)
{
    if (direct)
        ShowIcon(*m_directMode, IconKey::DirectMode, UiText::DirectMode);
    else
        m_directMode->hide();
}

void CStatusArea::SetValueState(ValueState worst)
{
    switch (worst)
    {
    case ValueState::Unavailable:
        return ShowIcon(*m_valueState, IconKey::ValueNotAvailable, UiText::InsecureValue);
    case ValueState::Invalid:
        return ShowIcon(*m_valueState, IconKey::ValueInvalid, UiText::InvalidEntry);
    case ValueState::Modified:
        return ShowIcon(*m_valueState, IconKey::ValueModified, UiText::Modified);
    default:
        m_valueState->hide();
    }
}

void CStatusArea::SetDiagnosisState(DiagnosisState state)
{
    m_shownDiagnosis = state;
    // Unknown has no row in Diagnoses, so it must leave before the lookup.
    if (state == DiagnosisState::Unknown)
        return m_diagnosis->hide();
    // The state's number is the row: 0 gives DiagnosisOff, 1 DiagnosisFailure. A new state needs
    // its row at the matching place.
    const DiagnosisText& shown = Diagnoses[static_cast<std::size_t>(state)];
    ShowIcon(*m_diagnosis, shown.icon, shown.textId);
}

void CStatusArea::EnableDiagnosisClick(bool enable)
{
    m_isDiagnosisClickable = enable;
    m_diagnosis->setCursor(enable ? Qt::PointingHandCursor : Qt::ArrowCursor);
}

bool CStatusArea::eventFilter(QObject* pane, QEvent* event)
{
    // The type is checked first, as the cast holds only for mouse events. The click is reported
    // but not consumed: the base class still decides what becomes of the event.
    if (event->type() == QEvent::MouseButtonRelease && m_isDiagnosisClickable &&
        static_cast<const QMouseEvent*>(event)->button() == Qt::LeftButton)
    {
        CStatusAreaEvent click(DiagnosisPane, static_cast<std::int32_t>(m_shownDiagnosis));
        m_controller.DispatchEvent(click);
    }
    return QStatusBar::eventFilter(pane, event);
}

void CStatusArea::HideDataSetState()
{
    // Stops ApplyDTMInfo from passing on further states. The empty state then hides the pane and
    // replaces the stored one, so that Translate does not bring it back.
    m_hidesDataSet = true;
    SetDataSetState({});
}

void CStatusArea::ShowProgress(bool show)
{
    m_progress->setVisible(show);
}

void CStatusArea::SetProgressRange(int minimum, int maximum)
{
    // To be set before the positions that rely on it, as Qt ignores a position outside the range.
    m_progress->setRange(minimum, maximum);
}

void CStatusArea::SetProgressPos(int position)
{
    m_progress->setValue(position);
}

void CStatusArea::OffsetProgressPos(int delta)
{
    // A step beyond the range is dropped, not cut to fit: in a range of 0 to 100, 95 and a delta
    // of 10 leave the bar at 95.
    m_progress->setValue(m_progress->value() + delta);
}
