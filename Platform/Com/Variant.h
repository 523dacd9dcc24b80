#pragma once

#include "Platform/Com/Bstr.h"
#include "Platform/Com/Unknown.h"

#include <concepts>
#include <cstdint>

namespace Com
{
// The numbers are written to stored data sets.
enum VARTYPE : std::uint16_t
{
    VT_EMPTY = 0,
    VT_NULL = 1,
    VT_I2 = 2,
    VT_I4 = 3,
    VT_R4 = 4,
    VT_R8 = 5,
    VT_CY = 6,
    VT_DATE = 7,
    VT_BSTR = 8,
    VT_DISPATCH = 9,
    VT_ERROR = 10,
    VT_BOOL = 11,
    VT_UNKNOWN = 13,
    VT_I1 = 16,
    VT_UI1 = 17,
    VT_UI2 = 18,
    VT_UI4 = 19,
    VT_I8 = 20,
    VT_UI8 = 21,
    VT_INT = 22,
    VT_UINT = 23
};

// The plain form that passes through interfaces. `vt` tells which member holds.
struct VARIANT
{
    VARTYPE vt = VT_EMPTY;
    union {
        std::int64_t llVal = 0; // VT_I8, VT_CY; the smaller integers share its low bytes
        std::uint64_t ullVal;
        std::int8_t cVal;
        std::uint8_t bVal;
        std::int16_t iVal;
        std::uint16_t uiVal;
        std::int32_t lVal;
        std::uint32_t ulVal;
        float fltVal;
        double dblVal;
        VARIANT_BOOL boolVal;
        HRESULT scode;
        BSTR bstrVal;
        IUnknown* punkVal;
    };
};

HRESULT VariantClear(VARIANT& value);
HRESULT VariantCopy(VARIANT& target, const VARIANT& source);
// DISP_E_TYPEMISMATCH or DISP_E_OVERFLOW when the value has no such form; the target is then unchanged.
HRESULT VariantChangeType(VARIANT& target, const VARIANT& source, VARTYPE type);

// Owns a VARIANT.
class Variant
{
public:
    Variant() = default;
    explicit Variant(const VARIANT& value);
    explicit Variant(std::string_view text);
    explicit Variant(std::int32_t number);
    explicit Variant(std::uint32_t number);
    explicit Variant(double number);
    // Not for a pointer, which would convert to bool.
    explicit Variant(std::same_as<bool> auto flag)
    {
        m_value.vt = VT_BOOL;
        m_value.boolVal = ToVariantBool(flag);
    }
    Variant(const Variant& other) : Variant(other.m_value) {}
    Variant(Variant&& other) noexcept : m_value(std::exchange(other.m_value, VARIANT())) {}
    Variant& operator=(Variant other) noexcept
    {
        std::swap(m_value, other.m_value);
        return *this;
    }
    ~Variant() { VariantClear(m_value); }

    VARTYPE Type() const { return m_value.vt; }
    const VARIANT& Get() const { return m_value; }
    VARIANT Detach() { return std::exchange(m_value, VARIANT()); }
    VARIANT* Receive();

    // Throws a ComError when the value has no such form.
    Variant ChangeType(VARTYPE type) const;
    std::string ToText() const;

private:
    VARIANT m_value;
};
}
