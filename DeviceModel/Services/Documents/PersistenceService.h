#pragma once

#include "DeviceModel/Context/DeviceContext.h"
#include "Infrastructure/Persistence.h"
#include "Platform/Xml/Xml.h"

#include <map>
#include <string>

// Stores the values of both parameter stores as one XML document. Failures are told to the frame and thrown.
class CPersistenceService : public IPersistence
{
public:
    CPersistenceService(DeviceContext& context) : m_context(context) {}

    // A further object whose text goes into the document, as an element of this name. The first of a name counts.
    void AddAdditionalData(IPersistence& object, const std::string& name)
    {
        m_additionalData.try_emplace(name, &object);
    }
    // Null when there is none of this name.
    IPersistence* GetAdditionalData(const std::string& name) const
    {
        const auto found = m_additionalData.find(name);
        return found == m_additionalData.end() ? nullptr : found->second;
    }

    // All or nothing: a document that cannot be read changes no value.
    void ReadFromXML(const std::string& xml) override;
    // Edits that were not applied are not in it.
    std::string WriteToXML() const override;
    // Whether the data set or a further object changed; the device's values don't count.
    bool IsModified() const override;
    void ResetModified() override;

private:
    void Read(const Xml::Node& root);
    // Within a catch clause.
    [[noreturn]] void Fail(std::string_view logMessage, std::string_view textKey) const;

    DeviceContext& m_context;
    std::map<std::string, IPersistence*> m_additionalData;
};
