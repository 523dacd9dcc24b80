#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// Which texts are numbers for a parameter, by its value type ("EUInt8") and its edit format ("%8.3f", "%d", "%4x").
// Where a format is given, it decides; its width counts the digits before the point.
class CNumberRules
{
public:
    CNumberRules() = default;
    CNumberRules(std::string_view valueType, std::string_view editFormat);

    bool IsHexadecimal() const { return m_kind == Kind::Hexadecimal; }
    bool HasFraction() const { return m_kind == Kind::Float; }

    // Whether going on from here can still lead to a number.
    bool CanBecomeNumber(std::string_view text) const;
    bool IsNumber(std::string_view text) const;

private:
    enum class Kind
    {
        Float,
        Signed,
        Unsigned,
        Hexadecimal
    };

    void ApplyValueType(std::string_view name);
    void ApplyEditFormat(std::string_view format);

    static constexpr std::size_t unlimited = static_cast<std::size_t>(-1);

    Kind m_kind = Kind::Float;
    std::size_t m_length = unlimited;
    std::size_t m_digits = unlimited;
    std::size_t m_fractionDigits = unlimited;
    std::size_t m_exponentDigits = 3;
};
