#pragma once

#include "Framework/HART/SchemaVersion.h"

#include <string>
#include <string_view>

// What the parent channel and the DTM tell each other about a connection, beyond the HART requests.

// Information that can't be read is logged and counts as version 0.0.0.0.
SchemaVersion ReadParentVersion(std::string_view parentInformation);

// Of a connect response; empty when it names none.
std::string ReadCommunicationReference(std::string_view response);
// Whether a connect or disconnect response reports a failure.
bool HasCommunicationError(std::string_view response);

// Ends an open connection when the DTM shuts down.
std::string BuildShutdownAbort(std::string_view communicationReference);
