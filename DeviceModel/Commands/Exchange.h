#pragma once

#include "DeviceModel/Commands/HartAnswer.h"

#include <cstdint>
#include <set>
#include <stop_token>
#include <string>
#include <vector>

class CVirtualMemory;

// What one piece of work with the device, be it one value or a whole transfer, works on and knows. Each has its own, so
// that no other work changes what this one does.
struct CExchange
{
    // Requests are made from its values, and responses go there.
    CVirtualMemory& store;
    // Asked to stop, it ends with the answer to the command that is on the line.
    std::stop_token stop = {};
    // What has become of the last command, whether its answer could be used or not.
    Outcome outcome = Outcome::NotDone;
    // The parameters whose values have come: no command is sent for them again.
    std::set<std::uint32_t> arrived = {};
    // The commands that brought none. They are not sent again for each value that they would bring.
    std::vector<CCommandIdentifier> failed = {};
    // The device was found in the present connection. Once that is lost another one may answer, so it is not renewed.
    bool isConnected = false;
    // The units are known, so that values are read without them.
    bool hasUnits = false;
    // The write commands that the device has accepted: one carries several parameters, and is not sent for each.
    std::vector<CCommandIdentifier> written = {};
    // What the device has made of the values sent, where it keeps others: a line for each.
    std::string adjusted = {};
    // What the present command is for, as the user knows it: a parameter, or all that are to take a value.
    std::string subject = {};
    // The device was asked for its further status. Once is enough, whatever it answered.
    bool hasMoreStatus = false;
    // The device status that came with it.
    std::uint8_t furtherDeviceStatus = 0;
};
