/*
 * Declares enumerated values of FDT documents and the functions that exchange them for words. The
 * types of the message functions come from the included control protocol header. The word tables
 * are indexed by the distance from the first enumerator, so the values must stay consecutive and
 * in the order of the words. Button, OperationPhase, UserLevel and DataSetState can also be read
 * back.
 */
#pragma once

#include "Platform/Fdt/ControlProtocol.h"

#include <string_view>

// The enumerated values of FDT documents and their words there.
namespace Fdt
{
// Why a communication request failed.
enum class CommunicationError
{
    // Starts at 1, so 0 is none of these values and has no word.
    Abort = 1,
    NoConnection,
    InvalidCommunicationReference,
    NotSupportedFeature,
    Busy,
    NoParallelServices,
    Timeout,
    NoPendingRequest,
    DtmSpecific,
    UnknownError,
    SequenceTimeExpired
};
std::string_view CommunicationErrorToString(CommunicationError value);

// Messages to the user; controls ask for them too, with the same numbers.
std::string_view MessageTypeToString(MessageType value);
std::string_view ButtonsToString(Buttons value);
std::string_view ButtonToString(Button value);
// A word that is not known gives Button::None.
Button StringToButton(std::string_view word);

enum class OperationPhase
{
    // As the first value, this is also what StringToOperationPhase gives for an unknown word.
    NotSupported,
    Engineering,
    Commissioning,
    Runtime,
    Service
};
std::string_view OperationPhaseToString(OperationPhase value);
OperationPhase StringToOperationPhase(std::string_view word);

enum class UserLevel
{
    // Must stay first: StringToUserLevel gives the first value for an unknown word, so a level put
    // ahead of it would be granted instead.
    Observer,
    Operator,
    Maintenance,
    PlanningEngineer
};
std::string_view UserLevelToString(UserLevel value);
UserLevel StringToUserLevel(std::string_view word);

enum class DataSetState
{
    // Also the result of reading an unknown word.
    Default,
    ValidModified,
    InvalidModified,
    AllDataLoaded
};
std::string_view DataSetStateToString(DataSetState value);
DataSetState StringToDataSetState(std::string_view word);

enum class FdtVersion
{
    // Its word also stands for a value out of range.
    Fdt12,
    Fdt121
};
std::string_view FdtVersionToString(FdtVersion value);

enum class DocumentClassification
{
    Device,
    Diagnosis,
    Oem
};
std::string_view DocumentClassificationToString(DocumentClassification value);

enum class DocumentType
{
    Help,
    TechnicalDocumentation,
    OrderingInformation,
    Miscellaneous
};
std::string_view DocumentTypeToString(DocumentType value);

enum class SupportLevel
{
    Supported,
    Required
};
std::string_view SupportLevelToString(SupportLevel value);

enum class PartialOrFull
{
    Full,
    Partial
};
std::string_view PartialOrFullToString(PartialOrFull value);

enum class ApplicationId
{
    // The numbering starts at 1, and the word table subtracts this first value.
    AdjustSetValue = 1,
    AssetManagement,
    AuditTrail,
    Configuration,
    Diagnosis,
    Force,
    Management,
    Observe,
    OfflineCompare,
    OfflineParameterize,
    OnlineCompare,
    OnlineParameterize,
    Identify,
    Calibration,
    MainOperation,
    NetworkManagement
};
std::string_view ApplicationIdToString(ApplicationId value);

enum class DataType
{
    // Also counted from 1, up to 20 for DtmSpecific; a new type needs its word at the same place
    // and a larger table size.
    Byte = 1,
    Float,
    Double,
    Int,
    Unsigned,
    Enumerator,
    BitEnumerator,
    Index,
    Ascii,
    PackedAscii,
    Password,
    BitString,
    HexString,
    Date,
    Time,
    DateAndTime,
    Duration,
    Binary,
    Structured,
    DtmSpecific
};
std::string_view DataTypeToString(DataType value);

enum class Severity
{
    // 0 is not a severity and gives an empty word.
    Ok = 1,
    Warning,
    Error,
    Invalid
};
std::string_view SeverityToString(Severity value);
}
