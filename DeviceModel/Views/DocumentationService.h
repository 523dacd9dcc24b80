#pragma once

#include "DeviceModel/Documents/Documentation.h"

#include <cstdint>
#include <map>
#include <mutex>
#include <stop_token>
#include <string>
#include <string_view>
#include <vector>

class CCommunicationService;
class CPrimitiveParameter;
class CUserInfo;
class CVirtualMemory;
class CUIServiceBase;
struct DeviceContext;

// One part of a printed document, with its parameters in order.
struct CDocumentSection
{
    std::string name;
    std::vector<std::uint32_t> parameters;
};

// What documents a function of the DTM: what its user interface shows, or else the values of the data set in sections.
struct CDMDocumentation
{
    std::string title = {};         // empty: name and version of the DTM
    std::string userInterface = {}; // the ProgID of its control
    std::int32_t storeId = 0;       // with whose values the user interface works
    std::vector<CDocumentSection> sections = {};
};

// Makes the documents that the frame prints: one for each function of the DTM that is registered here.
class CDocumentationService
{
public:
    CDocumentationService(DeviceContext& context, CCommunicationService& communication, const CUIServiceBase& ui)
        : m_context(context), m_communication(communication), m_ui(ui)
    {
    }

    // These two are false when the function has one already, which stays.
    bool RegisterDocumentation(std::int32_t functionId, const CDMDocumentation& documentation);
    // A finished document, which goes before the other.
    bool RegisterFunctionDocumentation(std::int32_t functionId, const std::string& document);
    // And these when it has none.
    bool ChangeDocumentation(std::int32_t functionId, const CDMDocumentation& documentation);
    bool UnregisterFunctionDocumentation(std::int32_t functionId);

    struct Request
    {
        const CUserInfo& user;
        // Of the DTM. Without a title it is that of the documentation.
        CDocumentation::Heading heading;
        // Whether the device is there to be asked for its present values. Only a user interface that shows the device
        // asks.
        bool isOnline = false;
        // Of the asking; the document then has what is known.
        std::stop_token stop = {};
    };

    // Empty for a function without documentation, and when it cannot be made, of which the frame is told.
    std::string GetDocumentation(std::int32_t functionId, const Request& request) const;

private:
    // An entry of the navigation with the parameters of its view, or those below one of the view's captions.
    struct Page
    {
        std::string label;
        std::vector<std::uint32_t> parameters;
        std::vector<Page> below;
    };

    std::string BuildDocumentation(const CDMDocumentation& documentation, const Request& request) const;
    void AddSections(const CDMDocumentation& documentation, CDocumentation& document) const;
    void AddUserInterface(const CDMDocumentation& documentation, const Request& request,
                          CDocumentation& document) const;
    std::vector<Page> GetPages(const CDMDocumentation& documentation, const Request& request) const;
    Page GetPage(const Xml::Node& entry, const CDMDocumentation& documentation, const Request& request) const;
    static void AddControls(const std::vector<Xml::Node>& controls, Page& page);
    void ReadFromDevice(const std::vector<Page>& pages, CVirtualMemory& store, const std::stop_token& stop) const;
    void AddPage(const Page& page, const CVirtualMemory& store, CDocumentation& document) const;
    void AddParameters(const std::vector<std::uint32_t>& ids, const CVirtualMemory& store,
                       CDocumentation& document) const;

    DeviceContext& m_context;
    CCommunicationService& m_communication;
    const CUIServiceBase& m_ui;
    // A control may register one while the worker prints.
    mutable std::mutex m_lock;
    std::map<std::int32_t, CDMDocumentation> m_documentations;
    std::map<std::int32_t, std::string> m_userDocuments;
};
