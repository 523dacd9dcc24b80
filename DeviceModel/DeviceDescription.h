#pragma once

#include "DeviceModel/Commands/HartCommand.h"
#include "DeviceModel/Methods/Method.h"
#include "DeviceModel/Views/MenuDescription.h"

#include <cstdint>
#include <span>
#include <string_view>

class CLookupService;
class CVirtualMemory;

// What sets one type of device apart from others. All of it is constant and shared by every device model.
struct DeviceDescription
{
    const CCommandTable& commands;
    // Creates the parameters of a store and their relations, and registers the names when there is a lookup service.
    void (*createParameters)(CVirtualMemory& store, CLookupService* names);
    // The parameters of an upload and of a download, in the order of transfer.
    std::span<const std::uint32_t> uploaded;
    std::span<const std::uint32_t> downloaded;
    // Commands that follow them and belong to no parameter.
    std::span<const CCommandIdentifier> uploadCommands = {};
    std::span<const CCommandIdentifier> downloadCommands = {};
    MethodTable methods = {};
    // What the user interfaces show; a device without menus names a file with their layouts instead.
    std::span<const UserInterfaceDescription> userInterfaces = {};
    std::string_view layoutFile = {};
    // What the product says of itself and of its device types (CBrandingManager).
    std::string_view informationFile = {};
    // Where the log lies below the user's application data, unless the plant's settings say otherwise.
    std::string_view logFolder = {};
    // A change of these in the device moves the loop current, and with it whatever hangs on the loop: the user is
    // asked.
    std::span<const std::uint32_t> movesLoop = {};
};
