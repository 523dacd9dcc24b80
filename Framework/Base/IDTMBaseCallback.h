#pragma once

#include "Infrastructure/FdtEnumerations.h"
#include "Platform/Com/Guid.h"
#include "Platform/Com/Variant.h"
#include "Platform/Xml/Xml.h"

#include <string>

class CDTMInformationDocument;
class CDTMParameterDocument;
class CDeviceType;

// What the generic DTM leaves to the one that knows the device. It overrides what it needs; the defaults serve no
// device type. An exception refuses the frame's call and is logged.
class IDTMBaseCallback
{
public:
    enum class Event
    {
        BeginImport = 2,
        EndImport,
        BeginExport,
        EndExport
    };

    virtual ~IDTMBaseCallback() = default;

    // From any thread, for every line in the log: cheap, and it never throws.
    virtual std::string Callback_GetTag() const { return "_tag_not_available"; }
    virtual std::string Callback_GetVersionInfo() const { return {}; }
    virtual Com::Guid Callback_GetClassID() const { return {}; }
    virtual void Callback_GetLoggerConfiguration() {}
    // Loads the texts of the language, named by its LCID in decimal.
    virtual void Callback_SetLanguage(const std::string& /*lcid*/) {}

    virtual bool Callback_IsDeviceTypeSupported(const CDeviceType& /*deviceType*/) { return false; }
    // Starts everything for this device type, for a new data set and before a stored one is read: the device model, the
    // functions, the persistent objects. It may complete the device type. It is called again when the start of the data
    // set has failed after it; the persistent objects are then forgotten, all else is for the callee to begin anew.
    virtual void Callback_InitNew(CDeviceType& /*deviceType*/) {}
    // Around reading and writing the data set.
    virtual void Callback_OnDTMEvent(Event /*event*/) {}

    virtual bool Callback_SetCommunication() { return true; }
    // With `signalsLater` the callee itself tells the frame when it is prepared.
    virtual bool Callback_PrepareToReleaseCommunication(bool& /*signalsLater*/) { return true; }
    virtual bool Callback_ReleaseCommunication() { return true; }
    virtual bool Callback_PrepareToRelease() { return true; }
    virtual bool Callback_PrepareToDelete() { return true; }

    // A finished information document, in place of one to be filled.
    virtual std::string Callback_GetInformationXML() { return {}; }
    virtual void Callback_FillInformationDocument(CDTMInformationDocument& /*document*/) {}
    virtual std::string Callback_GetDeviceIdentificationInformation(const CDeviceType& /*deviceType*/,
                                                                    const std::string& /*protocolId*/)
    {
        return {};
    }
    virtual void Callback_FillParameterDocument(CDTMParameterDocument& /*document*/) {}
    // Takes the frame's parameters, all or none. True when the data set has changed.
    virtual bool Callback_SetParameterDocument(const CDTMParameterDocument& /*document*/) { return false; }

    // May add functions to those of the DTM, and change them, each time that the frame asks.
    virtual void Callback_FillFunctionsDocument(const Xml::Document& /*functions*/, Fdt::OperationPhase /*phase*/) {}
    // Carries out a function that has no control. The frame is told that it has finished, and whether it succeeded;
    // with `signalsLater` the callee itself tells it.
    virtual bool Callback_ExecuteFunction(std::int32_t /*functionId*/, const std::string& /*invokeId*/,
                                          bool& /*signalsLater*/)
    {
        return false;
    }

    // The controls' named values. An unknown name gives an empty value, and can't be set: ErrorCode::ItemNotFound.
    virtual Com::Variant Callback_GetItem(const std::string& /*name*/) { return {}; }
    virtual bool Callback_SetItem(const std::string& /*name*/, const Com::Variant& /*value*/) { return true; }
    virtual void Callback_OnChildParameterChanged(const std::string& /*systemTag*/) {}
};
