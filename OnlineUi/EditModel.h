#pragma once

#include "OnlineUi/ConsistencyUploaderProxy.h"
#include "OnlineUi/ViewContent.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/EditModel/DtmEditModel.h"

#include <QTimer>

namespace OnlineUi
{
// Shows the values of the connected device, keeps them fresh, and writes what the user changes to the device at once.
class CEditModel : public CDtmEditModel
{
public:
    CEditModel();

    void Attach(IUIController& controller, ITextResource& textProvider, const Com::Ptr<Com::IUnknown>& dtm,
                const std::string& systemTag) override;
    void Start() override;
    void Detach() override;
    bool IsEditable() const override;
    bool CanClose() override;

private:
    void BuildUserInterface() override;
    void OnNotification(std::int32_t notificationId, const std::string& text) override;
    bool IsTransferring() const override { return m_uploader->IsActive(); }
    bool IsOccupied() const override { return m_uploader->IsRunning() || CDtmEditModel::IsOccupied(); }
    void EnableActions() override;
    void WriteValue(CValueSetEvent& event, const std::string& value) override;
    void EndSession() override;
    bool OnActionEvent(CActionEvent& event) override;
    bool OnViewActivatedEvent(CViewActivatedEvent& event) override;

    void SetUpActionArea();
    bool IsCheckNeeded() const;

    void OnDTMInfo(const std::string& text);
    // False when it is the one that is known.
    bool SetDtmState(const std::string& state);
    void OnParameterChanged(const std::string& parameterId);

    // Fills the view that has come on show, and has its values read from the device.
    void FillView();
    // The same when what is known of the device no longer counts.
    void OpenView();
    // Shows what the core now knows of the view's values.
    void ShowValues();
    void AwaitNothing();
    void ApplyToDataSet(std::uint32_t parameterId, const std::string& value) const;
    void ReadRefreshingValues();
    void OnReadingEnded(CConsistencyUploaderProxy::End end);

    std::unique_ptr<CConsistencyUploaderProxy> m_uploader;
    std::string m_dtmState;
    // Of the view on show: the values of the device, those of them that have not come since it was opened, and all that
    // have been asked for, also again.
    ParameterIds m_values;
    ParameterIds m_unread;
    ParameterIds m_awaited;
    ParameterIds m_refreshing;
    std::uint32_t m_filledView = noView;
    QTimer m_refreshTimer;
    // After the device could not be read.
    QTimer m_retryTimer;
    QTimer m_infoTextTimer;
};
}
