#pragma once

#include "Framework/HART/SchemaVersion.h"

#include <string>
#include <string_view>

// What the parent channel and the DTM tell each other about a connection, beyond the HART requests.

// Stands in for the parent information that a parent before FDT 1.2.1 does not send.
inline constexpr std::string_view UnknownParentInformation =
    "<?xml version='1.0'?>"
    "<FDT xmlns='x-schema:FDTConnectResponseSchema.xml' xmlns:dtmInfo='x-schema:DTMInformationSchema.xml'"
    " xmlns:fdt='x-schema:FDTDataTypesSchema.xml' xmlns:appId='x-schema:FDTApplicationIdSchema.xml'>"
    "<ParentVersion><dtmInfo:FDTVersion major='0' minor='0' release='0' build='0'/></ParentVersion></FDT>";

// Information that can't be read is logged and counts as version 0.0.0.0.
SchemaVersion ReadParentVersion(std::string_view parentInformation);

// Of a connect response; empty when it names none.
std::string ReadCommunicationReference(std::string_view response);
// Whether a connect or disconnect response reports a failure.
bool HasCommunicationError(std::string_view response);

// Ends an open connection when the DTM shuts down.
std::string BuildShutdownAbort(std::string_view communicationReference);
