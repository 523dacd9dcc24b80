/*
 * Supplies the built-in English text for an error code, using the distance of the code from
 * ErrorCode::NotSpecified as the index into a table. CBaseException falls back on these texts when
 * the loaded language has none for a code. A code added between NotSpecified and PermissionDenied
 * needs its text at the same place in the table.
 */
#include "Infrastructure/ErrorCode.h"

#include <array>
#include <cstddef>

namespace
{
// In the order of the codes.
constexpr std::array<std::string_view, 74> defaultTexts{
    "Not specified",
    "Invalid index",
    "Invalid conversion",
    "Out of memory",
    "Unknown error",
    "Internal implementation error",
    "Invalid state transition",
    "Missing Resource",
    "Language is not supported",
    "Missing Registry Entry",
    "Stream error",
    "Invalid Key",
    "Item was not found in the collection",
    "Operation rejected by the state machine",
    "Invalid XML format",
    "FDT schema path is not available",
    "Class is not initialized",
    "DataSet is locked",
    "Function not found",
    "Not supported",
    "Function does not support an ActiveX control",
    "Function does not support documentation",
    "Failed to create a COM object",
    "The ActiveX ProgId is not valid",
    "No protocols available",
    "DTM has open view(s)",
    "DTM is busy",
    "DTM is not found in the topology",
    "Requested interface is not supported",
    "The parameter document was not accepted",
    "Invalid Communication Pointer",
    "Cannot create object",
    "Failed to create thread",
    "Missing attribute in XML",
    "Invalid communication reference",
    "InvokeId was modified",
    "Interface cannot be registered to the global interface table",
    "Caught COM wrapper exception",
    "Caught standard C++ exception",
    "Invalid function argument",
    "Expected XML element not found",
    "Type mismatch",
    "Unknown type",
    "Invalid communication data",
    "Requested information is not available",
    "Protocol is not supported",
    "Invalid XPath",
    "Tag contains an invalid character",
    "Unknown Parameter",
    "DataSet cannot be locked",
    "DataSet cannot be unlocked. Please ask the administrator to clean up the database.",
    "FDT communication error",
    "DPV1 error code",
    "Timeout",
    "Connection aborted",
    "Request denied",
    "No response available",
    "Channel parameters not accepted",
    "No job found for request",
    "Unsupported FDT version",
    "Missing File",
    "Schema version error",
    "Protocol specific schema not found",
    "Device type not supported",
    "Channel scan operation failed",
    "Channel is protected and cannot be modified",
    "No connection is established",
    "Unexpected response received",
    "Insufficient COM marshaling",
    "The file content is unexpected",
    "The requested channel object was not found",
    "Call to Frame Application returned an error or was not accepted",
    "Unknown exported variable detected in parameters document",
    "Permission not granted due to user level",
};
// The table has 74 entries, so PermissionDenied must lie 73 above NotSpecified. This compares
// sizes and not contents: two swapped texts still compile, and so does a text too few, which
// leaves the last entry empty.
static_assert(static_cast<std::size_t>(ErrorCode::PermissionDenied) -
                  static_cast<std::size_t>(ErrorCode::NotSpecified) ==
              defaultTexts.size() - 1);
}

std::string_view GetDefaultErrorText(ErrorCode code)
{
    // The table holds no text for this code, so it is answered before the index is formed.
    if (code == ErrorCode::AlreadyConnected)
        return "A connection is already open";
    // The subtraction is unsigned: a code below NotSpecified wraps to a huge index, and the one
    // comparison below catches both ends. A distance of 73 gives the last text, 74 the
    // placeholder. CBaseException::what hands out data() of the result as a C string, so the
    // entries must remain string literals with their terminating null.
    const std::size_t index = static_cast<std::size_t>(code) - static_cast<std::size_t>(ErrorCode::NotSpecified);
    return index < defaultTexts.size() ? defaultTexts[index] : "_not_found_";
}
