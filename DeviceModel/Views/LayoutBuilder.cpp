/*
 * Serves user interface layouts from one XML file that is loaded once by the constructor.
 * GetLayoutDescription picks the layout for an interface, translates it and returns it as text. If
 * the file failed to load, m_file stays empty and each request is answered with an empty layout.
 */
#include "DeviceModel/Views/LayoutBuilder.h"

#include "DeviceModel/Context/DeviceContext.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Paths.h"
#include "Infrastructure/Xml/Translator.h"
#include "Infrastructure/Xml/XmlLoader.h"

#include <algorithm>
#include <optional>
#include <vector>

namespace
{
constexpr std::string_view emptyLayout = "<UILayoutDescription />";
}

CLayoutBuilder::CLayoutBuilder(std::string_view path, DeviceContext& context, COperations& operations)
    : CUIServiceBase(context, operations)
{
    try
    {
        // An exception ends here and is not passed on, so the service exists even without its
        // file.
        m_file = GetXMLLoader().LoadFromFile(MakeAbsolutePath(path), XmlCheck::Schema);
    }
    catch (...)
    {
        LogCurrentException();
        context.host.SignalError("Error Loading UI Description! DTM's User Interfaces won't work!");
    }
}

std::string CLayoutBuilder::GetLayoutDescription(const CUserInfo&, std::string_view uiId, std::int32_t) const
{
    if (!m_file)
        return std::string(emptyLayout);
    const std::vector<Xml::Node> layouts = m_file.SelectAll("//UILayoutDescription");
    const auto isFor = [](std::optional<std::string_view> id) {
        return [id](const Xml::Node& layout) { return layout.Attribute("progId") == id; };
    };
    // Two passes over the layouts, so that one without a progId does not win merely because it
    // stands earlier in the file than the exact match.
    auto found = std::ranges::find_if(layouts, isFor(uiId));
    if (found == layouts.end())
        found = std::ranges::find_if(layouts, isFor(std::nullopt));
    if (found == layouts.end())
        return std::string(emptyLayout);
    // The chosen layout goes into a document of its own, so the text returned holds this layout
    // and not the whole file.
    const Xml::Node layout = Xml::Document::Create().Append(*found);
    CTranslator::TranslateAttributeValues(layout);
    return layout.ToXml();
}

std::string CLayoutBuilder::GetLayoutDescriptionForMenu(const CUserInfo&, std::string_view, std::int32_t,
                                                        std::uint32_t) const
{
    return std::string(emptyLayout);
}

std::string CLayoutBuilder::GetNavigationDescription(const CUserInfo&, std::string_view, std::int32_t) const
{
    return std::string(emptyLayout);
}
