/*
 * Asks the core for the description of a parameter and turns it into a descriptor object. The type
 * number in the answer picks the class, and the control data text fills the object. The map owns
 * the descriptors by parameter id and none is removed, so a pointer handed out stays valid as long
 * as the factory lives. A later request for the same id refreshes that object in place.
 */
#include "UiFramework/Descriptors/ParameterDescriptionFactory.h"

#include "UiFramework/Basics/XmlHelpers.h"
#include "UiFramework/Descriptors/DateOrTimeDescriptor.h"
#include "UiFramework/Descriptors/EnumDescriptors.h"
#include "UiFramework/Descriptors/ValueArrayDescriptor.h"
#include "UiFramework/Descriptors/ValueDescriptors.h"

namespace
{
// What the core answers beside a description.
enum ParameterType : std::int32_t
{
    Numeric = 0,
    String = 1,
    Enumeration = 2,
    BitEnumeration = 3,
    None = 5,
    DateOrTime = 6,
    ValueArray = 7
};

// For dates the type number is not enough: the text must also parse and name one of the five date
// and time value types, or no descriptor is made.
bool DescribesDateOrTime(const std::string& controlData)
{
    const Xml::Document document = Xml::Document::Parse(controlData);
    return document && CDateOrTimeParameterDescriptor::IsDateOrTime(
                           ValueTypeFromName(SelectNodeValue(document, "//ControlData/@valueType")));
}

std::unique_ptr<CParameterDescriptor> Create(std::int32_t parameterType, const std::string& controlData)
{
    switch (parameterType)
    {
    case Numeric:
        return std::make_unique<CNumericParameterDescriptor>();
    case String:
        return std::make_unique<CStringParameterDescriptor>();
    case Enumeration:
        return std::make_unique<CEnumParameterDescriptor>();
    case BitEnumeration:
        return std::make_unique<CBitEnumParameterDescriptor>();
    case DateOrTime:
        return DescribesDateOrTime(controlData) ? std::make_unique<CDateOrTimeParameterDescriptor>() : nullptr;
    case ValueArray:
        return std::make_unique<CFFValueArrayParameterDescriptor>();
    default:
        return nullptr;
    }
}
}

CParameterDescriptor* CParameterDescriptionFactory::GetParameterDescription(std::int32_t uiKind,
                                                                            std::uint32_t parameterId)
{
    // None has no case in Create, so an unset type gives null for a parameter that is not yet
    // known.
    std::int32_t parameterType = None; // the core may leave it unset
    Com::Bstr controlData;
    Com::Check(m_core->GetParameterDescription(uiKind, static_cast<std::int32_t>(parameterId), &parameterType,
                                               controlData.Receive()));
    const std::string text = controlData.Text();
    const auto known = m_descriptors.find(parameterId);
    // A known parameter keeps its class whatever type number comes now; the number counts only
    // when the object is created.
    if (known != m_descriptors.end())
    {
        known->second->LoadControlData(text);
        return known->second.get();
    }
    std::unique_ptr<CParameterDescriptor> descriptor = Create(parameterType, text);
    if (!descriptor)
        return nullptr;
    // Loading comes before the map, so a load that throws leaves no half-filled descriptor behind.
    descriptor->LoadControlData(text);
    return m_descriptors.emplace(parameterId, std::move(descriptor)).first->second.get();
}
