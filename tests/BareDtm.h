/*
 * Stands in for the status and the interface access of a DTM, so that transport code can be tested
 * without a frame. Only two things are real: the state, which can be set and read back, and the
 * communication interface given to the constructor. The other setters drop their values and the
 * other getters return constants.
 */
#pragma once

#include "Framework/Context/IDTMStatus.h"
#include "Framework/Context/IFdtInterfaceAccess.h"
#include "Infrastructure/Threading/GlobalPointer.h"
#include "Platform/Fdt/Dtm.h"

#include <atomic>

// As much of a DTM as the transport to the device needs around it, without a frame.
class CBareDtm : public IDTMStatus, public IFdtInterfaceAccess
{
public:
    explicit CBareDtm(const Com::Ptr<Fdt::IFdtCommunication>& parent) : m_parent(parent) {}

    // The text that comes with the state is dropped.
    void SetState(FdtState state, const std::string&) override { m_state = state; }
    FdtState GetState() const override { return m_state; }
    // Both checks accept every condition, whatever the state, so a test cannot provoke a refusal
    // through them.
    void VerifyCondition(FdtCondition) const override {}
    void VerifyCondition(FrameCall) const override {}

    // Nothing is remembered from here on: after `SetBusy(true)`, IsBusy still returns false.
    void SetDataSetState(Fdt::DataSetState) override {}
    Fdt::DataSetState GetDataSetState() const override { return Fdt::DataSetState::Default; }
    void SetIsModifiedInDevice(bool) override {}
    bool IsModifiedInDevice() const override { return false; }
    void SetIsCommunicating(Communicating) override {}
    void SetIsCommunicating(bool) override {}
    void SetBusy(bool) override {}
    bool IsBusy() const override { return false; }
    void CanOpenPrivateDialog(bool) override {}
    bool IsPrivateDialogEnabled() const override { return false; }
    std::string GetTag() const override { return "transmitter"; }
    std::string GetSystemTag() const override { return {}; }
    std::string GetVersionInfo() const override { return {}; }
    std::string GetLanguage() const override { return {}; }
    bool IsFdt121() const override { return true; }

    Com::Ptr<Fdt::IFdtCommunication> GetFdtCommunication() override { return m_parent.Get(); }
    // There is no frame to talk to, so code under test has to cope with null here and for the
    // events.
    Com::Ptr<Fdt::IFdtContainer> GetContainerInterface() override { return nullptr; }
    Com::Ptr<Fdt::IDtmEvents> GetDtmEvents() override { return nullptr; }
    Com::Ptr<Fdt::IDtmEvents2> GetDtmEvents2() override { return nullptr; }
    Com::Ptr<Fdt::IScanResponse> GetScanResponseInterface() override { return nullptr; }
    Com::Ptr<Fdt::IDtmAuditTrailEvents> GetAuditTrailEvents() override { return nullptr; }

private:
    CGlobalPointer<Fdt::IFdtCommunication> m_parent;
    // Atomic, so that threads can set and read it without a lock. It begins with the communication
    // set, which spares a test the steps that lead there.
    std::atomic<FdtState> m_state = FdtState::CommunicationSet;
};
