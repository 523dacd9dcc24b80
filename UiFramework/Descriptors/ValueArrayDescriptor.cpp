/*
 * Reads the elements of a value array from control data, replacing those of the load before.
 */
#include "UiFramework/Descriptors/ValueArrayDescriptor.h"

#include "UiFramework/Basics/XmlHelpers.h"

void CFFValueArrayParameterDescriptor::Read(const Xml::Node& controlData)
{
    m_elements.clear();
    const Xml::Node array = controlData.Select(".//FFValueArray");
    // Without an array the list is empty, but the two type names keep what an earlier load gave.
    if (!array)
        return;
    m_elementType = SelectNodeValue(array, "./@elementType");
    m_elementValueType = SelectNodeValue(array, "./@valueType");
    for (const Xml::Node& element : array.SelectAll("./ArrayElement"))
        m_elements.push_back({SelectNodeValue(element, "./@index"), SelectNodeValue(element, "./@value"),
                              SelectNodeValue(element, "./@description")});
}
