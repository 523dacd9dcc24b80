#pragma once

#include "OnlineUi/ConsistencyUploaderProxy.h"
#include "OnlineUi/ViewContent.h"
#include "UiFramework/EditModel/DtmEditModel.h"

#include <QTimer>

namespace OnlineUi
{
// Shows the values of the connected device, keeps them fresh, and writes what the user changes to the device at once.
class CEditModel final : public CDtmEditModel
{
public:
    CEditModel();

    void Attach(IUIController& controller, ITextResource& textProvider, const Com::Ptr<Com::IUnknown>& dtm,
                const std::string& systemTag) override;
    void Start() override;
    void Detach() override;
    void UpdateUI(std::int32_t notificationId, const std::string& text) override;
    bool IsEditable() const override;
    bool CanClose() override;

private:
    // What has to wait until a device method has ended, the more thorough last.
    enum class Rebuild
    {
        Nothing,
        ActiveView,
        All
    };

    void OnMethodEnded() override;
    void EndSession() override;
    bool OnActionEvent(CActionEvent& event) override;
    bool OnViewActivatedEvent(CViewActivatedEvent& event) override;
    bool OnBitEnumSetEvent(CBitEnumSetEvent& event) override;
    bool OnComboBoxSetEvent(CComboBoxSetEvent& event) override;
    bool OnTextDataSetEvent(CTextDataSetEvent& event) override;
    bool OnGenericSetEvent(CGenericSetEvent& event) override;
    bool OnOptionSetEvent(COptionSetEvent& event) override;

    void BuildUserInterface();
    void SetUpActionArea();
    void Renew(Rebuild what);
    bool IsCheckNeeded() const;

    void OnDTMInfo(const std::string& text);
    // False when it is the one that is known.
    bool SetDtmState(const std::string& state);
    void OnParameterChanged(const std::string& parameterId);

    // Fills the view that has come on show, and has its values read from the device.
    void OpenView();
    // Shows what the core now knows of the view's values.
    void ShowValues();
    bool WriteValue(CValueSetEvent& event, const std::string& value);
    void ApplyToDataSet(std::uint32_t parameterId, const std::string& value) const;
    void ReadRefreshingValues();

    std::unique_ptr<CConsistencyUploaderProxy> m_uploader;
    Rebuild m_heldBack = Rebuild::Nothing;
    std::string m_dtmState;
    // Of the view on show.
    ParameterIds m_unread;
    ParameterIds m_refreshing;
    QTimer m_refreshTimer;
    QTimer m_infoTextTimer;
};
}
