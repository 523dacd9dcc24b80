#pragma once

#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "Framework/Base/StringObject.h"
#include "Framework/Core/DeviceAddress.h"

class CDTMCoreImpl;
class CDTMParameterDocument;
class CPersistenceManager;

// What the DTM is called, and where it looks for its device on the bus. Both follow the last change, be it by the
// frame, by an edit of the data set, or in the device. What the data set has for the device stays, as all its values
// do.
class CTagAndAddress final : private IParameterObserver
{
public:
    explicit CTagAndAddress(CDTMCoreImpl& dtm) : m_dtm(dtm) {}

    // Throws for a tag that does not fit into the device.
    static void CheckTag(const std::string& tag);
    // The present one when the document names none. Throws for one that no device has.
    std::uint8_t ReadAddress(const CDTMParameterDocument& document) const;

    std::string GetTag() const { return m_tag.GetValue(); }
    std::string GetTagOfDataSet() const;
    // Also into the data set.
    void SetTag(const std::string& tag);
    // The DTM is called as its data set says.
    void TakeTagOfDataSet();

    std::uint8_t GetAddress() const { return m_address.Get(); }
    CSlaveAddressInfo GetBusInformation() const { return m_address.GetInformation(); }
    // Also into the device model.
    void SetAddress(std::uint8_t address);

    // Follows the values that come from the device.
    void Observe(CVirtualMemory& online);
    // When this value is the device's tag or bus address: the DTM is called, and looks for the device, as that says.
    void FollowDevice(std::uint32_t parameterId);

    void AddTo(CPersistenceManager& persistence);
    // For the next connection.
    void UpdateConnectionParameters();

private:
    // By this name. Windows show it.
    void CallDtm(const std::string& tag);
    // Also into the data set.
    void TakeAddress(std::uint8_t address);
    void OnParameterEvaluated(std::uint32_t, std::int32_t) override {}
    void OnParameterValueSet(std::uint32_t parameterId, std::int32_t) override { FollowDevice(parameterId); }

    CDTMCoreImpl& m_dtm;
    CStringObject m_tag;
    CDeviceAddress m_address;
};
