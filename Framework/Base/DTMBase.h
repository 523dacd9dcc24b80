#pragma once

#include "Framework/Base/DTMBaseImpl.h"
#include "Framework/Base/Gate.h"
#include "Infrastructure/BaseException.h"
#include "Platform/Com/Stream.h"
#include "Platform/Fdt/Controls.h"
#include "Platform/Fdt/Dtm.h"
#include "Platform/System/Thread.h"

#include <set>
#include <source_location>

// The DTM as every frame knows it, whatever the device: its life, its data set, its documents, and its services for the
// controls. A call that the DTM's state does not allow, or that fails, is logged and answered with false, an empty text
// or a failure. The device's own DTM derives from it and overrides callbacks and the two factories:
//
//     const auto dtm = Com::Make<CThermometerDTM>();
//     if (!dtm->Initialize()) ...
//
// All methods are for the frame's thread, on which the DTM was initialized; the services may be used from any thread.
class CDTMBase : public Com::Object<Fdt::IDtm, Com::IPersistStreamInit, Fdt::IDtmParameter, Fdt::IDtmChannel,
                                    Fdt::IDtmActiveXInformation, Fdt::IDtmInformation, Fdt::IDtmInformation2,
                                    Fdt::IFdtEvents, Fdt::IDTMBaseServices>,
                 public IDTMBaseCallback
{
public:
    using BSTR = Com::BSTR;
    using HRESULT = Com::HRESULT;
    using VARIANT_BOOL = Com::VARIANT_BOOL;

    CDTMBase();
    ~CDTMBase() override;

    // To be called once, for an object that is already held. False when it can't be used; the reason is in the log.
    virtual bool Initialize();
    // Ends the connections with the frame; calls still get an answer.
    virtual void Terminate();
    // The frame speaks FDT 1.2 until this says otherwise.
    void SetFdtVersion(Fdt::FdtVersion version) { m_impl.Status().SetFdtVersion(version); }

    IDTMStatus& GetStatus() { return m_impl.Status(); }
    const IDTMStatus& GetStatus() const { return m_impl.Status(); }
    IDTMNotification& GetNotification() { return m_impl.Notification(); }
    IContainerServices& GetContainerServices() { return m_impl.GetContainerServices(); }
    IFdtInterfaceAccess& GetFrameInterfaces() { return m_impl.Frame(); }
    IUIManager& GetUIManager() const { return m_impl.GetUIManager(); }
    CFunctionManager& GetFunctionManager() const { return m_impl.GetFunctionManager(); }
    CPersistenceManager& GetPersistenceManager() { return m_impl.Persistence(); }
    CStateTracker& GetStateTracker() { return m_impl.Status().GetStateMachine().GetStateTracker(); }
    const CDeviceType& GetDeviceType() const { return m_impl.DeviceType(); }
    const CUserInfo& GetUserInfo() const { return m_impl.UserInfo(); }
    CGate& GetGate() { return m_gate; }

    // False where a thread of the DTM may be waiting for the caller: who then waits for it waits forever.
    bool CanWaitForThreads() const;

    // Runs the task when the frame's thread is free; the DTM lives until then. False when that thread or the DTM
    // has ended.
    bool Post(std::function<void()> task);

    // Logs it. The user hears of what only he can help: that no thread is left.
    void TellCurrentException(const std::source_location& location = std::source_location::current());

    // Makes a channel for the frame, under this id.
    Com::Ptr<Fdt::IFdtChannel> AddChannel(const std::string& id, std::int32_t modes,
                                          IChannelCommunicationHandler* communicationHandler,
                                          IChannelTopologyHandler* topologyHandler);
    void ResetChannelCollection() { m_impl.Channels().Reset(); }
    // The neighbours in the frame's topology; empty until it is refreshed.
    CLinkedDTMList& GetLinkedDTMs() { return m_impl.LinkedDTMs(); }

    // Takes over the data set and asks the frame to save it. When that can't be now, the DTM stays dirty.
    void LockPublishUnlockSequence();

    // IDtm
    HRESULT Environment(BSTR systemTag, Fdt::IFdtContainer* container, VARIANT_BOOL* ok) override;
    HRESULT InitNew(BSTR deviceType, VARIANT_BOOL* ok) override;
    HRESULT Config(BSTR userInformation, VARIANT_BOOL* ok) override;
    HRESULT SetCommunication(Fdt::IFdtCommunication* communication, VARIANT_BOOL* ok) override;
    HRESULT PrepareToRelease(VARIANT_BOOL* ok) override;
    HRESULT PrepareToReleaseCommunication(VARIANT_BOOL* ok) override;
    HRESULT ReleaseCommunication(VARIANT_BOOL* ok) override;
    HRESULT PrepareToDelete(VARIANT_BOOL* ok) override;
    HRESULT SetLanguage(std::int32_t languageId, VARIANT_BOOL* ok) override;
    HRESULT GetFunctions(BSTR operationPhase, BSTR* functions) override;
    HRESULT InvokeFunctionRequest(BSTR invokeId, BSTR functionCall, VARIANT_BOOL* ok) override;
    HRESULT PrivateDialogEnabled(VARIANT_BOOL enabled, VARIANT_BOOL* ok) override;

    // IPersistStreamInit
    HRESULT GetClassID(Com::Guid* classId) override;
    HRESULT IsDirty() override;
    HRESULT Load(Com::IStream* stream) override;
    HRESULT Save(Com::IStream* stream, bool clearDirty) override;
    HRESULT GetSizeMax(std::uint64_t* size) override;
    HRESULT InitNew() override;

    // IDtmParameter, IDtmChannel, IDtmActiveXInformation, IDtmInformation, IDtmInformation2
    HRESULT GetParameters(BSTR parameterPath, BSTR* parameters) override;
    HRESULT SetParameters(BSTR parameterPath, BSTR parameters, VARIANT_BOOL* ok) override;
    HRESULT GetChannels(Fdt::IFdtChannelCollection** channels) override;
    HRESULT GetActiveXGuid(BSTR functionCall, BSTR* classId) override;
    HRESULT GetActiveXProgId(BSTR functionCall, BSTR* progId) override;
    HRESULT GetInformation(BSTR* information) override;
    HRESULT GetDeviceIdentificationInformation(BSTR deviceType, BSTR protocolId, BSTR* identification) override;

    // IFdtEvents
    HRESULT OnChildParameterChanged(BSTR childTag) override;
    HRESULT OnParameterChanged(BSTR systemTag, BSTR parameters) override;
    HRESULT OnLockDataSet(BSTR systemTag, BSTR userName) override;
    HRESULT OnUnlockDataSet(BSTR systemTag, BSTR userName, VARIANT_BOOL* ok) override;

    // IDTMBaseServices
    HRESULT CloseRequest(BSTR controlKey) override;
    HRESULT GetLanguageText(BSTR key, BSTR* text) override;
    HRESULT LockDataSet(VARIANT_BOOL* locked) override;
    HRESULT UnlockDataSet(VARIANT_BOOL* done) override;
    HRESULT GetVersionInfo(BSTR* information) override;
    HRESULT GetDTMInfo(BSTR* information) override;
    HRESULT GetItem(BSTR name, Com::VARIANT* value) override;
    HRESULT SetItem(BSTR name, Com::VARIANT value, VARIANT_BOOL* done) override;
    HRESULT RegisterActiveXControl(BSTR uiId, BSTR systemTag, Com::IUnknown* control, VARIANT_BOOL lockDataSet,
                                   VARIANT_BOOL* ok) override;
    HRESULT UnregisterActiveXControl(BSTR systemTag, VARIANT_BOOL unlockDataSet, VARIANT_BOOL* done) override;

protected:
    // A frame may let the DTM go within a call from one of the DTM's threads, which can't end before that.
    void Destroy() override;
    // Ends what the DTM's threads do, before anything goes that they use.
    virtual void EndWork() {}
    // Made once, in `Initialize`. They last as long as this base, and so longer than the members of a derived class.
    virtual std::unique_ptr<IUIManager> CreateUIManager() = 0;
    virtual std::unique_ptr<CFunctionManager> CreateFunctionManager(IUIManager& uiManager) = 0;
    // The channels as the frame sees them, for a DTM that has a list of its own. Also called once in `Initialize`.
    virtual Com::Ptr<CChannelDictionary> OnCreateChannelCollection() { return Com::Make<CChannelDictionary>(); }
    // What the controls show beside the tag.
    virtual std::string GetDeviceDescription() const { return {}; }
    // From the frame's folder, when it has told it.
    virtual void LoadFrameSchemas();
    bool IsFrameSchemaAvailable(const std::string& name) const;
    // What the parameter document has before the DTM's values are written into it.
    virtual CDTMParameterDocument CreateParameterDocument() const;
    // The last time before the release: what can't be saved is told to the user.
    virtual void PublishIfConfigured();

    using Location = std::source_location;
    using Needs = CGate::Needs;

    // The borders of the COM methods, also for those of derived classes: `body` runs when the gate lets it in, and what
    // it throws is logged.
    bool Run(const Needs& needs, const std::function<void()>& body, const Location& location = Location::current());
    // These give S_OK with the answer, false or empty after a failure, or E_POINTER without a place for it.
    HRESULT Answer(VARIANT_BOOL* ok, const Needs& needs, const std::function<bool()>& body,
                   const Location& location = Location::current());
    HRESULT Answer(BSTR* text, const Needs& needs, const std::function<std::string()>& body,
                   const Location& location = Location::current());
    // A failure is also reported to the caller, with its code.
    HRESULT Report(const std::function<void()>& body, const Location& location = Location::current());

private:
    void Trace(const Location& location, std::string_view message = {}, std::string_view description = {}) const;
    // A document as the frame can read it: what its schemas refuse goes through the filter of its FDT version.
    std::string FitForFrame(std::string xml, std::string (CXMLTagFilter::*filter)(std::string, std::string_view) const,
                            const Location& location = Location::current()) const;
    bool TakeParameters(const std::string& xml);
    // Somebody else has the data set, or has it no longer.
    void SetLockedByFrame(bool isLocked);
    bool FinishRelease();

    // What controls hold of the data-set lock, each level with the control's system tag in lower case; without one when
    // it was taken after the registration, since that call doesn't name the control.
    using ControlLocks = std::multiset<std::string>;
    bool LockForControl(const std::string& tag);
    void UnlockForControl(ControlLocks::const_iterator lock);

    CDTMBaseImpl m_impl;
    CGate m_gate{m_impl.Status()};
    CGate::Pass m_release; // from its acceptance on: a step, and the release itself once the windows are closed
    // The frame's thread.
    std::shared_ptr<System::TaskQueue> m_queue;
    ControlLocks m_controlLocks;
};
