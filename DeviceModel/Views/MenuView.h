#pragma once

#include "DeviceModel/Views/MenuDescription.h"
#include "Platform/Xml/Xml.h"

#include <string>

class COperations;
class CParameterBase;
class CPrimitiveParameter;
class CVirtualMemory;

// The parameter that an entry shows; null when it shows none, or its path leads nowhere at present.
const CParameterBase* FindParameter(const MenuEntry& entry, const CVirtualMemory& store);

// Writes the view of one menu into a layout description: a control for each of its entries, as the parameters of the
// store want them. Made for one view.
class CMenuView
{
public:
    // The picture stands in views that have nothing else to show.
    CMenuView(const MenuDescription& menu, const CVirtualMemory& store, const COperations& operations,
              std::string devicePicture)
        : m_menu(menu), m_store(store), m_operations(operations), m_devicePicture(std::move(devicePicture))
    {
    }

    void Write(const Xml::Node& parent);

private:
    // The only line below the caption says the same.
    bool IsRepeated(const MenuEntry& caption) const;
    void WriteEntry(const MenuEntry& entry);
    void WriteParameter(const MenuEntry& entry);
    void WritePrimitive(const MenuEntry& entry, const CPrimitiveParameter& parameter);
    void WriteNumber(const MenuEntry& entry, const CPrimitiveParameter& parameter);
    void WriteText(std::string_view element, const MenuEntry& entry, const CPrimitiveParameter& parameter);
    void WriteOptions(const MenuEntry& entry, const CPrimitiveParameter& parameter);
    void WriteBits(const MenuEntry& entry, const CPrimitiveParameter& parameter);
    void WriteMethod(std::string_view name);
    void WriteImage(std::string_view path, std::string_view tag = {});

    // A new control at the present place.
    Xml::Node AddControl(std::string_view element);
    Xml::Node AddParameterControl(std::string_view element, const MenuEntry& entry, const CParameterBase& parameter);
    void Place(const Xml::Node& control) const;

    const MenuDescription& m_menu;
    const CVirtualMemory& m_store;
    const COperations& m_operations;
    std::string m_devicePicture;

    Xml::Node m_view;
    bool m_hasTwoColumns = false;
    bool m_isNewRow = true;
    bool m_isRightColumn = false;
};
