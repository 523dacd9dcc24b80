#pragma once

#include "DeviceModel/Commands/HartCommand.h"

// Every HART command that the transmitter understands, with its layouts, response codes and parameter routes.
extern const CCommandTable transmitterCommands;
