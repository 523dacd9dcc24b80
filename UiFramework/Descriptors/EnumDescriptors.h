#pragma once

#include "UiFramework/Basics/Choices.h"
#include "UiFramework/Descriptors/ParameterDescriptor.h"

#include <optional>

// One of several named values: an enumeration or an index.
class CEnumParameterDescriptor final : public CParameterDescriptor
{
public:
    struct Choice
    {
        std::string caption;
        std::string tooltip;
        std::uint32_t value = 0;
    };

    std::uint32_t GetSelectedIndex() const { return m_selectedIndex; }
    const std::vector<Choice>& GetChoices() const { return m_choices; }
    // Of the choice with this number, the last of several; none when there is no such choice.
    std::optional<std::string> FindCaption(std::string_view value) const;

protected:
    // Ends at the first choice whose number cannot be read.
    void Read(const Xml::Node& controlData) override;

private:
    std::uint32_t m_selectedIndex = 0;
    std::vector<Choice> m_choices;
};

// A value whose bits stand for themselves.
class CBitEnumParameterDescriptor final : public CParameterDescriptor
{
public:
    const CBitEnumeratorList& GetBitEnumerators() const { return m_entries; }

protected:
    // Throws for an entry whose value cannot be read, and keeps those before it.
    void Read(const Xml::Node& controlData) override;

private:
    CBitEnumeratorList m_entries;
};
