#pragma once

#include "DeviceModel/Methods/Method.h"
#include "DeviceModel/Methods/MethodSession.h"

#include <functional>

class CCommunicationService;
class CHARTCommunicationService;
class CHARTIdentificationService;
class CVirtualMemory;
struct DeviceContext;

// What every method of one device model works with.
struct CMethodEnvironment
{
    DeviceContext& context;
    CHARTCommunicationService& hart;
    CCommunicationService& communication;
    CHARTIdentificationService& identification;
    CMethodSession& session;
    MethodTable methods;
    // Makes the parameters of the device in an empty store.
    std::function<void(CVirtualMemory&)> createParameters;

    // Null, and logged, when there is none.
    const MethodDescription* GetMethod(std::uint32_t id) const;
};
