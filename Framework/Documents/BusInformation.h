#pragma once

#include "Infrastructure/Persistence.h"
#include "Platform/Xml/Xml.h"

#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

// A device's address on its bus: the `BusInformation` element of a parameter document. Each kind of bus has its own.
class CBusInformation : public IPersistence
{
public:
    void ReadFromXML(const std::string& xml) override
    {
        Parse(xml);
        m_isModified = false;
    }
    bool IsModified() const override { return m_isModified; }
    void ResetModified() override { m_isModified = false; }

    // Takes the values from a parameter document, or from the element alone.
    virtual void Parse(const std::string& xml) = 0;
    // Whether both name the same address on the same kind of bus.
    virtual bool IsEqual(const CBusInformation& other) const = 0;
    virtual std::unique_ptr<CBusInformation> Clone() const = 0;
    // The element, to be put into a document.
    Xml::Node GetNode() const { return Xml::Document::Parse(WriteToXML()).Root(); }

protected:
    void SetModified() { m_isModified = true; }

    using Attributes = std::initializer_list<std::pair<std::string_view, std::string_view>>;
    // The element with its address, to which the access rights are added.
    std::string WriteAddress(std::string_view name, Attributes attributes) const;
    void ReadAccessRights(const Xml::Node& address);

private:
    // What a document may say of the address; not part of the address itself.
    std::string m_readAccess;
    std::string m_writeAccess;
    bool m_isModified = true;
};
