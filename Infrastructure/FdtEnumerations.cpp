/*
 * Translates the enumerated values of FDT documents into their words and, for some of them, back
 * again. Both directions use the same Words table, in which the position of a word is the distance
 * of its value from the first one. A value out of range gives the fallback word of its table, and
 * an unknown word gives the first value; neither is reported. Enumerators and words must therefore
 * be added or moved together, or documents change their meaning.
 */
#include "Infrastructure/FdtEnumerations.h"

#include <algorithm>
#include <array>
#include <cstddef>

namespace Fdt
{
namespace
{
// Words in the order of their values, the first of which is given, and the word of what is out of range.
template <class Value, std::size_t Count>
struct Words
{
    // Needed because some enumerations start at 1: CommunicationError::Timeout is 7, and 7 - 1 = 6
    // is the place of "timeout".
    Value first;
    // Count is written by hand for each table. A word too many does not compile, but a word too
    // few leaves an empty entry at the end.
    std::array<std::string_view, Count> words;
    std::string_view otherwise = {};

    std::string_view operator[](Value value) const
    {
        // A value below the first wraps to a huge unsigned index and so also ends at the fallback.
        const auto index = static_cast<std::size_t>(value) - static_cast<std::size_t>(first);
        return index < Count ? words[index] : otherwise;
    }
    // An unknown word counts as the first value.
    Value Find(std::string_view word) const
    {
        // The comparison is exact, including upper and lower case.
        const auto found = std::ranges::find(words, word);
        const auto index = found == words.end() ? 0 : found - words.begin();
        // "runtime" is found at index 3 and gives 0 + 3, OperationPhase::Runtime.
        return static_cast<Value>(static_cast<std::ptrdiff_t>(first) + index);
    }
};
// Without a fallback, a value out of range becomes an empty word, which BuildCommunicationErrorXml
// would write as an empty attribute.
constexpr Words<CommunicationError, 11> communicationErrorWords{
    CommunicationError::Abort,
    {"abort", "noConnection", "invalidCommunicationReference", "notSupportedFeature", "busy", "noParallelServices",
     "timeout", "noPendingRequest", "dtmSpecific", "unknownError", "sequenceTimeExpired"}};
// The fallback is the second word here, so an odd value is shown as information and not as an
// exclamation.
constexpr Words<MessageType, 4> messageTypeWords{
    MessageType::Exclamation,
    {"messageExclamation", "messageInformation", "messageQuestion", "messageStop"},
    "messageInformation"};
// Here too the fallback differs from the first word: a value out of range asks for a plain OK.
constexpr Words<Buttons, 6> buttonsWords{Buttons::AbortRetryIgnore,
                                         {"buttonsAbortRetryIgnore", "buttonsOk", "buttonsOkCancel",
                                          "buttonsRetryCancel", "buttonsYesNo", "buttonsYesNoCancel"},
                                         "buttonsOk"};
constexpr Words<Button, 8> buttonWords{
    Button::None,
    {"nobutton", "buttonAbort", "buttonRetry", "buttonIgnore", "buttonOk", "buttonCancel", "buttonYes", "buttonNo"}};
// Fallback and first value agree, so doubtful input ends as "notSupported" in both directions.
constexpr Words<OperationPhase, 5> operationPhaseWords{
    OperationPhase::NotSupported,
    {"notSupported", "engineering", "commissioning", "runtime", "service"},
    "notSupported"};
constexpr Words<UserLevel, 4> userLevelWords{
    UserLevel::Observer, {"observer", "operator", "maintenance", "planningEngineer"}, "observer"};
constexpr Words<DataSetState, 4> dataSetStateWords{
    DataSetState::Default, {"default", "validModified", "invalidModified", "allDataLoaded"}, "default"};
constexpr Words<FdtVersion, 2> fdtVersionWords{FdtVersion::Fdt12, {"Fdt 1.2", "Fdt 1.2.1"}, "Fdt 1.2"};
constexpr Words<DocumentClassification, 3> documentClassificationWords{DocumentClassification::Device,
                                                                       {"device", "diagnosis", "oem"}};
constexpr Words<DocumentType, 4> documentTypeWords{
    DocumentType::Help, {"help", "technicalDocumentation", "orderingInformation", "miscellaneous"}};
constexpr Words<SupportLevel, 2> supportLevelWords{SupportLevel::Supported, {"supported", "required"}};
constexpr Words<PartialOrFull, 2> partialOrFullWords{PartialOrFull::Full, {"full", "partial"}};
// The values start at 1: Identify is 13 and finds "fdtIdentify" at index 12.
constexpr Words<ApplicationId, 16> applicationIdWords{
    ApplicationId::AdjustSetValue,
    {"fdtAdjustSetValue", "fdtAssetManagement", "fdtAuditTrail", "fdtConfiguration", "fdtDiagnosis", "fdtForce",
     "fdtManagement", "fdtObserve", "fdtOfflineCompare", "fdtOfflineParameterize", "fdtOnlineCompare",
     "fdtOnlineParameterize", "fdtIdentify", "fdtCalibration", "fdtMainOperation", "fdtNetworkManagement"}};
// The rows are for layout alone; the words count on from left to right, so Date, 14, is at index
// 13.
constexpr Words<DataType, 20> dataTypeWords{
    DataType::Byte, {"byte",  "float",       "double",      "int",      "unsigned",   "enumerator", "bitEnumerator",
                     "index", "ascii",       "packedAscii", "password", "bitString",  "hexString",  "date",
                     "time",  "dateAndTime", "duration",    "binary",   "structured", "dtmSpecific"}};
// Ok is 1, so a zero-initialised Severity lies out of range and gives an empty word.
constexpr Words<Severity, 4> severityWords{Severity::Ok, {"ok", "warning", "error", "invalid"}};
}

// The views returned by these functions point at string literals and stay valid for the life of
// the program.
std::string_view CommunicationErrorToString(CommunicationError value)
{
    return communicationErrorWords[value];
}

std::string_view MessageTypeToString(MessageType value)
{
    return messageTypeWords[value];
}

std::string_view ButtonsToString(Buttons value)
{
    return buttonsWords[value];
}

std::string_view ButtonToString(Button value)
{
    return buttonWords[value];
}

Button StringToButton(std::string_view word)
{
    // An unknown word reads as Button::None, the same as "nobutton".
    return buttonWords.Find(word);
}

std::string_view OperationPhaseToString(OperationPhase value)
{
    return operationPhaseWords[value];
}

OperationPhase StringToOperationPhase(std::string_view word)
{
    return operationPhaseWords.Find(word);
}

std::string_view UserLevelToString(UserLevel value)
{
    return userLevelWords[value];
}

UserLevel StringToUserLevel(std::string_view word)
{
    // The caller cannot tell an unknown word from a real "observer"; both give
    // UserLevel::Observer.
    return userLevelWords.Find(word);
}

std::string_view DataSetStateToString(DataSetState value)
{
    return dataSetStateWords[value];
}

DataSetState StringToDataSetState(std::string_view word)
{
    // An unknown state likewise reads as DataSetState::Default.
    return dataSetStateWords.Find(word);
}

std::string_view FdtVersionToString(FdtVersion value)
{
    return fdtVersionWords[value];
}

std::string_view DocumentClassificationToString(DocumentClassification value)
{
    return documentClassificationWords[value];
}

std::string_view DocumentTypeToString(DocumentType value)
{
    return documentTypeWords[value];
}

std::string_view SupportLevelToString(SupportLevel value)
{
    return supportLevelWords[value];
}

std::string_view PartialOrFullToString(PartialOrFull value)
{
    return partialOrFullWords[value];
}

std::string_view ApplicationIdToString(ApplicationId value)
{
    return applicationIdWords[value];
}

std::string_view DataTypeToString(DataType value)
{
    return dataTypeWords[value];
}

std::string_view SeverityToString(Severity value)
{
    return severityWords[value];
}
}
