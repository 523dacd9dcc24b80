#pragma once

#include "Infrastructure/FdtEnumerations.h"

#include <string>
#include <string_view>

// Tells the frame or a child DTM why communication ended.
std::string BuildCommunicationErrorXml(Fdt::CommunicationError error, std::string_view tag);
