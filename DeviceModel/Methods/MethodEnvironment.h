#pragma once

#include "DeviceModel/Methods/Method.h"
#include "DeviceModel/Methods/MethodSession.h"

class CCommunicationService;
class CHARTCommunicationService;
class CHARTIdentificationService;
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

    // Null, and logged, when there is none.
    const MethodDescription* GetMethod(std::uint32_t id) const;
};
