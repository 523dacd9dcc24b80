#pragma once

#include "Platform/Xml/Xml.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class COperations;
class CParameters;

// The controls of a view or of a container of views, in document order.
std::vector<Xml::Node> GetControls(const Xml::Node& view);

// Answers with the control data of all controls of a view at once. Made for one request.
class CViewBuilder
{
public:
    // A control that shows the data set is answered from the data set, whatever store the others are about.
    CViewBuilder(const CParameters& stores, std::int32_t storeId, const COperations& operations,
                 std::uint32_t valueAgeLimit)
        : m_stores(stores), m_operations(operations), m_storeId(storeId), m_valueAgeLimit(valueAgeLimit)
    {
    }

    // For the `ListOfControls` that a user interface sends.
    std::string GetViewData(std::string_view listOfControls) const;
    // For one view of a layout description.
    std::string GetViewData(const Xml::Document& layout, std::uint32_t viewId) const;

private:
    void AddControlData(const Xml::Node& viewData, const Xml::Node& control) const;
    void AddMethod(const Xml::Node& viewData, std::string_view name) const;
    bool HasPreEditAction(std::string_view tag) const;

    const CParameters& m_stores;
    const COperations& m_operations;
    std::int32_t m_storeId;
    std::uint32_t m_valueAgeLimit;
};
