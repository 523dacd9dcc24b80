/*
 * Builds the ViewData XML that gives a user interface the data of its controls. The controls come
 * either from a list in the request or from one view of a layout, where GetControls flattens
 * nested views. Both ways meet in AddControlData, which turns each tag into parameter data or a
 * method entry. The stores and operations are held by reference, so they must outlive the builder.
 */
#include "DeviceModel/Views/ViewBuilder.h"

#include "DeviceModel/Context/ParameterStores.h"
#include "DeviceModel/Descriptions/ParameterDescriptionBuilder.h"
#include "DeviceModel/Methods/Operations.h"
#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <fmt/format.h>

namespace
{
bool ShowsDataset(const Xml::Node& control)
{
    const std::string flag = control.Attribute("showInstanceDatasetIcon").value_or("0");
    return flag == "1" || flag == "true";
}
}

// Recurses into each GenericView and puts its controls where that view stood: A, GenericView(B,
// C), D gives A, B, C, D. A view without children adds nothing.
std::vector<Xml::Node> GetControls(const Xml::Node& view)
{
    std::vector<Xml::Node> controls;
    for (const Xml::Node& child : view.Children())
    {
        if (child.Name() != "GenericView")
        {
            controls.push_back(child);
            continue;
        }
        const std::vector<Xml::Node> tab = GetControls(child);
        controls.insert(controls.end(), tab.begin(), tab.end());
    }
    return controls;
}

std::string CViewBuilder::GetViewData(std::string_view listOfControls) const
{
    const Xml::Document request = GetXMLLoader().LoadFromString(listOfControls, XmlCheck::WellFormed);
    const std::vector<Xml::Node> controls = request.SelectAll("/ListOfControls/Control");
    const bool hasPreEditAction = std::ranges::any_of(
        controls, [this](const Xml::Node& control) { return HasPreEditAction(control.Attribute("tag").value_or("")); });

    const Xml::Node viewData = Xml::Document::Create()
                                   .AppendElement("ViewData")
                                   .SetAttribute("preEditActionFlag", Xml::FromBool(hasPreEditAction));
    for (const Xml::Node& control : controls)
        AddControlData(viewData, control);
    return viewData.ToXml();
}

std::string CViewBuilder::GetViewData(const Xml::Document& layout, std::uint32_t viewId) const
{
    // Unlike the answer to a list of controls, this one carries no preEditActionFlag.
    const Xml::Node viewData = Xml::Document::Create().AppendElement("ViewData");
    // Only a direct child of an ApplicationArea counts as a view. An unknown id leaves ViewData
    // empty instead of failing.
    if (const Xml::Node view = layout.Select(fmt::format("//ApplicationArea/*[@viewId='{}']", viewId)))
        for (const Xml::Node& control : GetControls(view))
            AddControlData(viewData, control);
    return viewData.ToXml();
}

// A tag is a parameter's id or a method's name. What is neither, such as a caption, has no data.
void CViewBuilder::AddControlData(const Xml::Node& viewData, const Xml::Node& control) const
{
    const std::string tag = control.Attribute("tag").value_or("");
    const std::optional<std::uint32_t> id = Text::ParseUInt32(tag);
    if (!id)
        return AddMethod(viewData, tag);
    // Chosen per control, so one answer can mix values of both stores.
    const std::int32_t storeId = ShowsDataset(control) ? CParameters::offline : m_storeId;
    // Only an explicit 0 makes the parameter read-only; a control without the attribute stays
    // editable.
    const auto access = control.Attribute("enabled") == "0" ? CParameterDescriptionBuilder::Access::ReadOnly
                                                            : CParameterDescriptionBuilder::Access::Editable;
    CParameterDescriptionBuilder(m_stores.GetVirtualMemory(storeId), m_valueAgeLimit)
        .AppendParameterDescription(viewData, *id, access);
}

void CViewBuilder::AddMethod(const Xml::Node& viewData, std::string_view name) const
{
    // A control without a tag arrives here with an empty name, for which no lookup is made.
    const MethodDescription* const method = name.empty() ? nullptr : m_operations.GetMethodByName(name);
    if (!method)
        return;
    viewData.AppendElement("ControlData")
        .SetAttribute("tag", name)
        .SetAttribute("label", GetOptionalText(method->label))
        .SetAttribute("name", "")
        .SetAttribute("tooltip", GetOptionalText(method->help))
        .SetAttribute("onlineMethod", "1");
}

bool CViewBuilder::HasPreEditAction(std::string_view tag) const
{
    const std::optional<std::uint32_t> id = Text::ParseUInt32(tag);
    // The cast gives null for a missing parameter as well as for one that is not primitive, so
    // both count as having no action.
    const auto* const parameter =
        id ? dynamic_cast<const CPrimitiveParameter*>(m_stores.GetVirtualMemory(m_storeId).FindParameter(*id))
           : nullptr;
    return parameter && parameter->GetPreEditAction() != 0;
}
