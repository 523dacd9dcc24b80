/*
 * Turns each HART call into a request document, passes it to the communication provider, which
 * waits for the answer, and reads that answer with CHartXMLExtractor, whose constructor raises a
 * reported communication error. `Connect` has to come before `DataExchange` and `Disconnect`,
 * because both name the connection by the provider's reference. The lock guards only the
 * connection parameters; the provider pointer is atomic.
 */
#include "Framework/HART/HartAccessSynchron.h"

#include "Framework/HART/CommunicationProvider.h"
#include "Framework/HART/HartXmlBuilder.h"
#include "Framework/HART/HartXmlExtractor.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"

#include <algorithm>

namespace
{
// The schema declares its version as an attribute that every document has. 0.0.0.0 when it isn't known.
SchemaVersion GetInstalledSchemaVersion()
{
    try
    {
        // The arguments are mere fillers. The document is loaded with its schema so that the
        // declared version shows up as an attribute to be read.
        const Xml::Document document =
            GetXMLLoader().LoadFromString(CHartXMLBuilder().BuildConnectRequest("tag", 1, "systag"), XmlCheck::Schema);
        return SchemaVersion::Parse(CXMLUtilities::GetAttributeValue(document, "//FDT", "schemaVersion"));
    }
    catch (const std::exception&)
    {
        return {};
    }
}
}

void CHartAccessSynchron::SetConnectionParameters(ConnectionParameters parameters)
{
    const std::scoped_lock lock(m_lock);
    m_parameters = std::move(parameters);
}

bool CHartAccessSynchron::ObtainOwnership(std::chrono::milliseconds timeout)
{
    return Provider().ObtainOwnership(timeout);
}

void CHartAccessSynchron::ReleaseOwnership()
{
    Provider().ReleaseOwnership();
}

bool CHartAccessSynchron::IsConnected()
{
    return Provider().IsConnected();
}

void CHartAccessSynchron::Connect()
{
    CCommunicationProvider& provider = Provider();
    ConnectionParameters parameters;
    {
        // A copy is taken so that the lock is free while the request waits for its answer.
        const std::scoped_lock lock(m_lock);
        parameters = m_parameters;
    }
    CHartXMLBuilder builder;
    if (parameters.version > SchemaVersion())
        builder.SetSchemaVersion(std::min(parameters.version, GetInstalledSchemaVersion()));
    const CHartXMLExtractor response(provider.ConnectRequest(
        Fdt::hartProtocolId,
        builder.BuildConnectRequest(parameters.tag, parameters.shortAddress, parameters.systemTag)));
    // A response without a reported error is not enough; the provider decides whether there is a
    // connection.
    if (!provider.IsConnected())
        throw CBaseException(ErrorCode::NoConnection);

    const std::scoped_lock lock(m_lock);
    m_parameters.version = std::min(m_parameters.version, provider.GetParentSchemaVersion());
}

void CHartAccessSynchron::Close()
{
    try
    {
        if (IsConnected())
            Disconnect();
    }
    catch (...)
    {
        LogCurrentException();
        Abort();
    }
}

void CHartAccessSynchron::Disconnect()
{
    CCommunicationProvider& provider = Provider();
    // Nothing is read from the response, but constructing the extractor raises the error that it
    // may report.
    const CHartXMLExtractor response(
        provider.DisconnectRequest(CHartXMLBuilder().BuildDisconnectRequest(provider.GetCommunicationReference())));
}

CHARTAnswer CHartAccessSynchron::DataExchange(std::uint8_t command, std::span<const std::uint8_t> request)
{
    CCommunicationProvider& provider = Provider();
    const CHartXMLExtractor response(provider.TransactionRequest(
        CHartXMLBuilder().BuildDataExchangeRequest(command, provider.GetCommunicationReference(), request)));
    // An answer to command 3 must not pass as the data of command 48.
    if (response.GetCommandNumber() != command)
        throw CBaseException(ErrorCode::InvalidCommunicationData, "Mismatch of request and response command number.");
    return {.status = response.GetStatus(), .bytes = response.GetByteArray()};
}

void CHartAccessSynchron::Abort()
{
    try
    {
        Provider().Abort();
    }
    catch (...)
    {
        LogCurrentException();
    }
}

CCommunicationProvider& CHartAccessSynchron::Provider() const
{
    // The pointer is read once, so the one tested is the one returned, even if another thread sets
    // a new one meanwhile.
    if (CCommunicationProvider* const provider = m_provider)
        return *provider;
    throw CBaseException(ErrorCode::NotInitialized);
}
