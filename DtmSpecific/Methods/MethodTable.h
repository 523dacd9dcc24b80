#pragma once

#include "DeviceModel/Methods/Method.h"

// All methods of the transmitter.
extern const MethodTable transmitterMethods;
