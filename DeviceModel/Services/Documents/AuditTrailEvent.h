#pragma once

#include <string>

// Entries of the frame's audit trail, as documents.
namespace AuditTrailEvent
{
// Something was done, such as an upload.
std::string GetFunctionEvent(const std::string& text);
// A value was changed; all texts are as the user saw them.
std::string GetVariableEvent(const std::string& name, const std::string& before, const std::string& after);
}
