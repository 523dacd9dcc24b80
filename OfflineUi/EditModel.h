#pragma once

#include "UiFramework/EditModel/DtmEditModel.h"

namespace OfflineUi
{
// Shows the data set. The core keeps what the user changes apart until OK or Apply takes it over or Cancel drops it.
class CEditModel final : public CDtmEditModel
{
public:
    CEditModel();

    void Start() override;
    // Not while a transfer works with the same data.
    bool IsEditable() const override { return !IsTransferring() && CDtmEditModel::IsEditable(); }
    void RefreshViewState(std::uint32_t viewId) override;
    bool CanClose() override;

private:
    // That the user has neither applied nor dropped.
    enum class Changes
    {
        None,
        Valid,
        SomeInvalid
    };

    void BuildUserInterface() override;
    void OnNotification(std::int32_t notificationId, const std::string& text) override;
    bool IsTransferring() const override { return m_transfers > 0; }
    void EnableActions() override;
    void WriteValue(CValueSetEvent& event, const std::string& value) override;
    bool OnActionEvent(CActionEvent& event) override;
    bool OnViewActivatedEvent(CViewActivatedEvent& event) override;

    void SetUpActionArea();
    void ShowEditTarget() const;
    void ShowValues();
    void ShowValue(const std::string& parameterId);

    void UpdateViewStates() const;
    Changes GetChanges() const;
    // False, after the user was told, when changes remain.
    bool Apply();
    bool TellOfFailedApply() const;
    void Discard();
    bool SettleChanges();
    Fdt::Button Ask(std::string_view questionKey, Fdt::Buttons buttons, Fdt::Button defaultAnswer) const;

    // Downloads and uploads that have not ended.
    int m_transfers = 0;
    // Somebody else has taken the data set over. Edits go on, and wait.
    bool m_isInUseElsewhere = false;
    // The user has cancelled, and entered nothing since.
    bool m_isSettled = false;
};
}
