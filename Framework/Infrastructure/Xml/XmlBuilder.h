#pragma once

#include "Platform/Xml/Xml.h"

#include <string>
#include <string_view>

// Writes a document element by element.
class CXmlBuilder
{
public:
    // A new document, or a place in one.
    CXmlBuilder() : CXmlBuilder(Xml::Document::Create()) {}
    explicit CXmlBuilder(Xml::Node current) : m_current(std::move(current)) {}

    // The new element becomes the current one.
    void AddElement(std::string_view name, std::string_view namespaceUri = {})
    {
        m_current = m_current.AppendElement(name, namespaceUri);
    }
    void SetAttribute(std::string_view name, std::string_view value) { m_current.SetAttribute(name, value); }
    void MoveToParent()
    {
        if (const Xml::Node parent = m_current.Parent())
            m_current = parent;
    }
    std::string GetXml() const { return m_current.Owner().ToXml(); }

private:
    Xml::Node m_current;
};
