#pragma once

#include "Framework/Documents/BusInformation.h"

#include <map>
#include <string_view>

// Kinds of bus information beyond the built-in ones, each as a prototype under its protocol id.
class CUserDefinedBusInfos
{
public:
    void Register(std::string protocolId, std::unique_ptr<CBusInformation> prototype);
    // Null when there is none.
    const CBusInformation* Find(std::string_view protocolId) const;

private:
    std::map<std::string, std::unique_ptr<CBusInformation>, std::less<>> m_prototypes;
};

CUserDefinedBusInfos& GetUserDefinedBusInfos();

// A new bus information for the devices of a protocol; empty for an unknown one.
std::unique_ptr<CBusInformation> CreateBusInformation(std::string_view protocolId);
