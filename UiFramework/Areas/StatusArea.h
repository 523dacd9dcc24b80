#pragma once

#include "UiFramework/Areas/IStatusArea.h"

#include <QStatusBar>
#include <QTimer>
#include <cstdint>
#include <string>
#include <string_view>

class CTextLine;
class IUIController;
class QProgressBar;
enum class IconKey;
enum class UiText : std::uint32_t;

namespace Xml
{
class Node;
}

class CStatusArea : public QStatusBar, public IStatusArea
{
public:
    CStatusArea(IUIController& controller, QWidget* parent);

    // The connection, the state of the data set and whether the core talks to the device, as far as the `DTMInfo`
    // element tells.
    void ApplyDTMInfo(const Xml::Node& info);
    // An unknown or empty one is none.
    void SetConnectionState(std::string_view state);
    // As the `DTMInfo` element names it: "planningEngineer". An unknown one shows nothing.
    void SetUserRole(std::string_view level);

    void SetAnswering(bool answers) override;
    void SetInfoText(const std::string& text) override;
    void SetEditTarget(EditTarget target) override;
    void SetDirectMode(bool direct) override;
    void SetValueState(ValueState worst) override;
    void SetDiagnosisState(DiagnosisState state) override;
    void EnableDiagnosisClick(bool enable) override;
    void HideDataSetState() override;
    void ShowProgress(bool show) override;
    void SetProgressRange(int minimum, int maximum) override;
    void SetProgressPos(int position) override;
    void OffsetProgressPos(int delta) override;

protected:
    // Of the diagnosis, which can be clicked.
    bool eventFilter(QObject* pane, QEvent* event) override;

private:
    void SetDataSetState(std::string_view state);
    void SetCommunicating(bool communicating);

    // All again, in the core's present language.
    void Translate();

    CTextLine* AddPane(int stretch = 0);
    QString Text(UiText id) const;
    void ShowText(CTextLine& pane, IconKey icon, UiText textId) const;
    void ShowIcon(CTextLine& pane, IconKey icon, UiText toolTipId) const;

    IUIController& m_controller;
    CTextLine* m_connection;
    CTextLine* m_activity;
    CTextLine* m_editTarget;
    CTextLine* m_dataSet;
    CTextLine* m_valueState;
    CTextLine* m_directMode;
    CTextLine* m_diagnosis;
    CTextLine* m_userRole;
    QProgressBar* m_progress;
    CTextLine* m_info;

    std::string m_shownConnection;
    bool m_isAnswering = true;
    std::string m_shownDataSet;
    std::string m_shownRole;
    DiagnosisState m_shownDiagnosis = DiagnosisState::Unknown;
    bool m_hidesDataSet = false;
    bool m_isDiagnosisClickable = true;

    // The activity icon changes with each report and stays for a moment after the last, so that it neither flickers nor
    // goes unseen.
    QTimer m_activityEnd;
    bool m_activityAlternates = false;
};
