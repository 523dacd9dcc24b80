#pragma once

#include "Frame/BareDtm.h"
#include "Frame/ParentChannel.h"
#include "Framework/HART/CommunicationProvider.h"
#include "Framework/HART/HartAccessSynchron.h"

#include <string>
#include <vector>

// The whole way from the DTM's HART port to the program that plays the device.
class CConnection
{
public:
    explicit CConnection(const std::vector<std::string>& transmitter)
        : m_channel(transmitter), m_dtm(m_channel.GetCommunication())
    {
        m_provider.Initialize(m_dtm, m_dtm);
        m_access.SetCommunicationProvider(&m_provider);
    }

    CHartAccessSynchron& GetAccess() { return m_access; }

private:
    CParentChannel m_channel;
    CBareDtm m_dtm;
    CCommunicationProvider m_provider;
    CHartAccessSynchron m_access;
};
