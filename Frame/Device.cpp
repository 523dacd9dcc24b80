/*
 * Plays the frame's part towards a device DTM: creates it, gives it its surroundings and its user,
 * starts transfers, exchanges documents with it and releases it in steps. RegisterServers comes
 * first, since it provides the classes and schemas that the rest draws on. Both public ways to
 * construct a CDevice go through the same base, then set up the persistent state, call Open and
 * configure the user, in this order. Transfers and releases are only started by a call; their end
 * is reported to the site, on which Run and the destructor wait.
 */
#include "Frame/Device.h"

#include "Frame/Console.h"
#include "Infrastructure/Xml/FdtDocument.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Com/ClassRegistry.h"
#include "Platform/System/Files.h"

#include <chrono>
#include <fmt/format.h>
#include <stdexcept>

using Com::Bstr;
using Com::BSTR;
using Com::HRESULT;
using Com::VARIANT_BOOL;

namespace
{
// With a DTM that owes an answer.
constexpr System::Milliseconds patience = std::chrono::seconds(30);

bool Ask(const std::function<HRESULT(VARIANT_BOOL*)>& call)
{
    // The DTM answers twice, with the result of the call and with a flag. The flag starts as no,
    // so a call that succeeds without setting it counts as a refusal.
    VARIANT_BOOL ok = Com::VARIANT_FALSE;
    return Com::Succeeded(call(&ok)) && ok == Com::VARIANT_TRUE;
}

void Require(std::string_view what, const std::function<HRESULT(VARIANT_BOOL*)>& call)
{
    // For steps without which the device cannot go on; where a refusal can be borne, Ask is used
    // directly.
    if (!Ask(call))
        throw std::runtime_error(fmt::format("The DTM refused {}.", what));
}

// A document that does not fulfil its schema is a fault of the DTM.
std::string Get(std::string_view what, const std::function<HRESULT(BSTR*)>& call)
{
    Bstr document;
    // Three things can go wrong, in this order: the call fails, it succeeds with an empty text, or
    // the text breaks its schema. Each of them throws, so callers get a document that they can
    // read without further checks.
    Com::Check(call(document.Receive()));
    if (document.Text().empty())
        throw std::runtime_error(fmt::format("The DTM did not give {}.", what));
    GetXMLLoader().Validate("the frame", document.Text(), XmlCheck::Schema);
    return document.Text();
}

std::string MakeOperationPhase()
{
    return CreateFdtDocument("x-schema:FDTOperationPhaseSchema.xml")
        .AppendElement("OperationPhase")
        .SetAttribute("operationPhase", "engineering")
        .Owner()
        .ToXmlWithDeclaration();
}

std::string MakeUserInformation()
{
    return CreateFdtDocument("x-schema:FDTUserInformationSchema.xml")
        .AppendElement("FDTUserInformation")
        .SetAttribute("userLevel", "planningEngineer")
        .SetAttribute("administrator", "0")
        .SetAttribute("oemService", "0")
        .Owner()
        .ToXmlWithDeclaration();
}

// The document with which a frame calls a function.
std::string MakeFunctionCall(std::string_view functionId)
{
    // The prefix is declared on the root, so that the attribute below it can use it.
    return CreateFdtDocument("x-schema:DTMFunctionCallSchema.xml")
        .SetAttribute("xmlns:func", "x-schema:DTMFunctionsSchema.xml")
        .AppendElement("FDTFunctionCall")
        .SetAttribute("func:functionId", functionId)
        .Owner()
        .ToXmlWithDeclaration();
}

Com::Ptr<Fdt::IDtm> CreateDtm()
{
    const std::optional<Com::ClassEntry> dtm = Com::FindClassOfCategory(Fdt::deviceDtmCategory);
    if (!dtm)
        throw std::runtime_error("No DTM is registered.");
    return Com::Create<Fdt::IDtm>(dtm->classId);
}

// The device type as the DTM describes it.
std::string FindDeviceType(Fdt::IDtm& dtm, std::string_view name)
{
    const auto information = Com::Ptr<Fdt::IDtm>(&dtm).As<Fdt::IDtmInformation>();
    const Xml::Document document = GetXMLLoader().LoadFromString(
        Get("its information", [&](BSTR* text) { return information->GetInformation(text); }), XmlCheck::WellFormed);
    // The name must match exactly, including upper and lower case.
    for (const Xml::Node& type : document.SelectAll("//fdt:DtmDeviceType"))
        if (CXMLUtilities::GetNodeValue(type, "fdt:VersionInformation/@name") == name)
        {
            // The DTM lists its types inside one large document, but wants the chosen one in a
            // document of its own.
            const Xml::Node root = CreateFdtDocument("x-schema:DTMDeviceTypeSchema.xml");
            root.Append(type);
            return root.Owner().ToXmlWithDeclaration();
        }
    throw std::runtime_error(fmt::format("the DTM knows no device type \"{}\"", name));
}
}

void RegisterServers()
{
    // The libraries and schemas are looked for beside the program, whatever the working directory
    // is.
    const std::filesystem::path folder = System::ProgramFile().parent_path();
    for (const char* const library : {"Kestrane_DTMs.so", "Kestrane_Online.so", "Kestrane_Offline.so"})
        Com::Check(Com::RegisterServer(folder / library));
    GetXMLLoader().LoadSchemasFromFolder(folder / "Schemas", Subfolders::Include);
}

CDevice::CDevice(CConsole& console, std::string systemTag)
    : m_systemTag(std::move(systemTag)), m_site(Com::Make<CDtmSite>(console)), m_dtm(CreateDtm())
{
    // After this constructor the object counts as constructed. If one of the constructors that
    // delegate to it throws later, the destructor still runs and releases the DTM.
    m_site->SetDtm(As<Com::IPersistStreamInit>().Get());
}

CDevice::CDevice(CConsole& console, std::string systemTag, std::string_view deviceType)
    : CDevice(console, std::move(systemTag))
{
    // Two different calls bear this name: this one starts an empty persistent state, the one below
    // chooses the device type.
    Com::Check(As<Com::IPersistStreamInit>()->InitNew());
    Open();
    const Bstr type(FindDeviceType(*m_dtm, deviceType));
    Require("the device type", [&](auto* ok) { return m_dtm->InitNew(type.Get(), ok); });
    Require("the user", [&](auto* ok) { return m_dtm->Config(Bstr(MakeUserInformation()).Get(), ok); });
}

CDevice::CDevice(CConsole& console, std::string systemTag, const CDtmSite::Data& stored)
    : CDevice(console, std::move(systemTag))
{
    // A type of exception of its own, so that a caller can tell unusable data from a DTM that
    // refuses a step. The device type is not asked for here, as the data set brings it along.
    if (Com::Failed(As<Com::IPersistStreamInit>()->Load(Com::CreateMemoryStream(stored).Get())))
        throw std::invalid_argument("no complete stored data set");
    Open();
    Require("the user", [&](auto* ok) { return m_dtm->Config(Bstr(MakeUserInformation()).Get(), ok); });
}

void CDevice::Open()
{
    // Gives the DTM the site through which it reports back, so it has to come before the DTM is
    // asked for anything that answers there.
    Require("the frame", [&](auto* ok) { return m_dtm->Environment(Bstr(m_systemTag).Get(), m_site.Get(), ok); });
}

CDevice::~CDevice()
{
    // A DTM that says no, or nothing, is let go all the same.
    if (m_hasCommunication)
    {
        // The connection goes before the DTM itself. Waiting makes sense only if the DTM has
        // agreed to prepare, and it ends after 30 seconds; ReleaseCommunication follows in either
        // case.
        if (Ask([&](auto* ok) { return m_dtm->PrepareToReleaseCommunication(ok); }))
            m_site->WaitUntil([&] { return m_site->TakePreparedToReleaseCommunication(); }, patience);
        Ask([&](auto* ok) { return m_dtm->ReleaseCommunication(ok); });
    }
    if (Ask([&](auto* ok) { return m_dtm->PrepareToRelease(ok); }))
        m_site->WaitUntil([&] { return m_site->IsPreparedToRelease(); }, patience);
    // The site is counted by references and may outlive this object, so it must not keep the
    // pointer to the DTM.
    m_site->SetDtm(nullptr);
}

void CDevice::SetCommunication(const Com::Ptr<Fdt::IFdtCommunication>& channel)
{
    Require("the connection", [&](auto* ok) { return m_dtm->SetCommunication(channel.Get(), ok); });
    // Set only after the DTM has agreed, so that the destructor does not release a connection that
    // was never made.
    m_hasCommunication = true;
}

CDevice::Transfer CDevice::Run(Request request, std::string_view name)
{
    // The running number keeps the ids of one device apart: tag "T1", name "upload" and the third
    // request give "T1-upload-3". A late report of an earlier transfer is thus not taken for this
    // one.
    const std::string invokeId = fmt::format("{}-{}-{}", m_systemTag, name, ++m_requests);
    const Bstr id(invokeId);
    const auto transfers = As<Fdt::IDtmOnlineParameter>();
    // `request` points to a method of the interface, so that different transfers share this code.
    // A refusal throws before BeginRequest, and no request is left open.
    Require("the transfer", [&](auto* ok) { return (transfers.Get()->*request)(id.Get(), Bstr("FDT").Get(), ok); });
    m_site->BeginRequest();
    const auto hasEnded = [&] { return m_site->GetOutcome(invokeId).has_value(); };
    // No time limit here: a transfer may take as long as it needs, and only the user cuts it
    // short.
    m_site->WaitUntil([&] { return IsStopRequested() || hasEnded(); });
    // A transfer that ended just as the user asked to stop counts as ended and is not cancelled.
    const bool isStopped = !hasEnded();
    if (isStopped)
    {
        Ask([&](auto* ok) { return transfers->CancelAction(id.Get(), ok); });
        // The command on the line is finished first. A DTM that never says so does not hold the user.
        m_site->WaitUntil(hasEnded, patience);
    }
    // The outcome may be missing, false or true, and only true is success. A transfer that
    // succeeds despite the cancelling is still reported as done.
    const bool isDone = m_site->GetOutcome(invokeId) == true;
    // Reports a failure only if the transfer failed by itself, not if the user stopped it.
    m_site->EndRequest(!isDone && !isStopped);
    if (isDone)
        return Transfer::Done;
    return isStopped ? Transfer::Stopped : Transfer::Failed;
}

std::string CDevice::GetParameters() const
{
    return Get("its parameters",
               [&](BSTR* text) { return As<Fdt::IDtmParameter>()->GetParameters(Bstr("FDT").Get(), text); });
}

bool CDevice::SetParameters(const std::string& document) const
{
    const Bstr parameters(document);
    m_site->BeginRequest();
    // The DTM answers within the call, so unlike in Run there is nothing to wait for before the
    // request ends.
    const bool isTaken =
        Ask([&](auto* ok) { return As<Fdt::IDtmParameter>()->SetParameters(Bstr("FDT").Get(), parameters.Get(), ok); });
    m_site->EndRequest(!isTaken);
    return isTaken;
}

std::string CDevice::FindFunction(Fdt::ApplicationId application) const
{
    const Bstr phase(MakeOperationPhase());
    const Xml::Document functions = GetXMLLoader().LoadFromString(
        Get("its functions", [&](BSTR* text) { return m_dtm->GetFunctions(phase.Get(), text); }), XmlCheck::WellFormed);
    const std::string_view wanted = Fdt::ApplicationIdToString(application);
    // A function that is listed but not enabled is passed over, so the result depends on the DTM's
    // present state and should be fetched anew each time.
    for (const Xml::Node& function : functions.SelectAll("//StandardFunction"))
        if (CXMLUtilities::GetNodeValue(function, "appId:ApplicationId/@applicationId") == wanted &&
            CXMLUtilities::GetNodeValue(function, "Status/@enabled") == "1")
            return MakeFunctionCall(function.Attribute("functionId").value_or(""));
    throw std::runtime_error(fmt::format("The DTM does not offer {} now.", wanted));
}

std::string CDevice::GetDocumentation(const std::string& functionCall) const
{
    const Bstr call(functionCall);
    return Get("its documentation",
               [&](BSTR* text) { return As<Fdt::IDtmDocumentation>()->GetDocumentation(call.Get(), text); });
}

std::string CDevice::GetDeviceType() const
{
    const Xml::Document document = GetXMLLoader().LoadFromString(GetParameters(), XmlCheck::WellFormed);
    return CXMLUtilities::GetNodeValue(document, "//fdt:DtmDeviceType/fdt:VersionInformation/@name");
}

std::string CDevice::GetName() const
{
    const Xml::Document document = GetXMLLoader().LoadFromString(GetParameters(), XmlCheck::WellFormed);
    const std::string tag = CXMLUtilities::GetNodeValue(document, "//DtmDevice/@fdt:tag");
    const std::string type = CXMLUtilities::GetNodeValue(document, "//fdt:DtmDeviceType/fdt:VersionInformation/@name");
    // Tag "FT-1" and type "X" give "FT-1 – X"; an empty tag, or one that equals the type, gives
    // "X" alone.
    return tag.empty() || tag == type ? type : tag + " \u2013 " + type;
}

const CDtmSite::Data& CDevice::Save() const
{
    // The data stay with the site and the caller gets a reference, so whoever needs them after the
    // device has gone has to copy them.
    if (!m_site->Save())
        throw std::runtime_error("The DTM did not give its data set.");
    return m_site->GetStoredData();
}

std::string CDevice::GetText(const std::string& key) const
{
    Bstr text;
    Com::Check(As<Fdt::IDTMBaseServices>()->GetLanguageText(Bstr(key).Get(), text.Receive()));
    return text.Text();
}
