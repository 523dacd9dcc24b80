/*
 * Clears, copies and converts VARIANT values, which own their string or a reference to their
 * object. A conversion takes the source either to text or to one wide number, and StoreNumber then
 * fits that number into the wanted type. The result is built aside and replaces the target only on
 * success. The Variant class puts ownership and exceptions around these functions.
 */
#include "Platform/Com/Variant.h"

#include "Platform/Text/Text.h"

#include <charconv>
#include <cmath>
#include <fmt/format.h>
#include <limits>
#include <optional>

namespace Com
{
namespace
{
// Holds every number of a VARIANT without loss.
using Number = long double;

bool IsObject(const VARIANT& value)
{
    return value.vt == VT_DISPATCH || value.vt == VT_UNKNOWN;
}

// ParseDouble only decides whether the text is a number. The digits are read again in the wider
// type, as a double would turn 9007199254740993 into 9007199254740992.
std::optional<Number> ParseNumber(std::string_view text)
{
    text = Text::Trim(text);
    if (!Text::ParseDouble(text))
        return std::nullopt;
    // from_chars does not accept a leading plus sign.
    if (text.starts_with('+'))
        text.remove_prefix(1);
    Number number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

std::optional<Number> ToNumber(const VARIANT& value)
{
    switch (value.vt)
    {
    case VT_EMPTY:
        return 0;
    case VT_I1:
        return value.cVal;
    case VT_UI1:
        return value.bVal;
    case VT_I2:
        return value.iVal;
    case VT_UI2:
        return value.uiVal;
    case VT_I4:
    case VT_INT:
        return value.lVal;
    case VT_UI4:
    case VT_UINT:
        return value.ulVal;
    case VT_I8:
        return value.llVal;
    case VT_UI8:
        return value.ullVal;
    case VT_R4:
        return value.fltVal;
    case VT_R8:
        return value.dblVal;
    case VT_BOOL:
        // The stored flag is passed on as it is, not reduced to 0 or 1.
        return value.boolVal;
    case VT_BSTR:
        return ParseNumber(ToText(value.bstrVal));
    default:
        return std::nullopt;
    }
}

std::optional<std::string> AsText(const VARIANT& value)
{
    switch (value.vt)
    {
    case VT_EMPTY:
        return "";
    case VT_BSTR:
        return ToText(value.bstrVal);
    case VT_R4:
        // Seven digits for a float and fifteen for a double hide the binary remainder, so that 0.1
        // reads "0.1".
        return fmt::format("{:.7G}", value.fltVal);
    case VT_R8:
        return fmt::format("{:.15G}", value.dblVal);
    default:
        const auto number = ToNumber(value);
        return number ? std::optional(fmt::format("{:.0f}", *number)) : std::nullopt;
    }
}

// Rounds to the nearest whole number, of two equally near to the even one.
template <class Integer>
HRESULT Store(Integer& target, Number number)
{
    const Number rounded = std::nearbyint(number);
    // The range is checked after rounding: for VT_UI1, 255.4 becomes 255, but 255.5 becomes 256
    // and overflows. Written as a negation so that NaN, for which each comparison is false, is
    // refused too.
    if (!(rounded >= std::numeric_limits<Integer>::min() && rounded <= std::numeric_limits<Integer>::max()))
        return DISP_E_OVERFLOW;
    target = static_cast<Integer>(rounded);
    return S_OK;
}

// The caller sets target.vt beforehand; it selects the member to fill.
HRESULT StoreNumber(VARIANT& target, Number number)
{
    switch (target.vt)
    {
    case VT_I1:
        return Store(target.cVal, number);
    case VT_UI1:
        return Store(target.bVal, number);
    case VT_I2:
        return Store(target.iVal, number);
    case VT_UI2:
        return Store(target.uiVal, number);
    case VT_I4:
    case VT_INT:
        return Store(target.lVal, number);
    case VT_UI4:
    case VT_UINT:
        return Store(target.ulVal, number);
    case VT_I8:
        return Store(target.llVal, number);
    case VT_UI8:
        return Store(target.ullVal, number);
    case VT_R4:
        if (std::abs(number) > std::numeric_limits<float>::max())
            return DISP_E_OVERFLOW;
        target.fltVal = static_cast<float>(number);
        return S_OK;
    case VT_R8:
        target.dblVal = static_cast<double>(number);
        return S_OK;
    case VT_BOOL:
        // Not rounded first, so 0.4 counts as true.
        target.boolVal = ToVariantBool(number != 0);
        return S_OK;
    default:
        return DISP_E_TYPEMISMATCH;
    }
}
}

HRESULT VariantClear(VARIANT& value)
{
    // Emptied before anything is released: Release may run a destructor that reaches this same
    // value, which must not be released twice.
    const VARIANT old = std::exchange(value, VARIANT());
    if (old.vt == VT_BSTR)
        SysFreeString(old.bstrVal);
    if (IsObject(old) && old.punkVal)
        old.punkVal->Release();
    return S_OK;
}

HRESULT VariantCopy(VARIANT& target, const VARIANT& source)
{
    if (&target == &source)
        return S_OK;
    VARIANT copy = source;
    if (copy.vt == VT_BSTR && copy.bstrVal)
        copy.bstrVal = SysAllocString(View(source.bstrVal));
    if (IsObject(copy) && copy.punkVal)
        copy.punkVal->AddRef();
    // The copy has its own string or reference by now. Clearing first could end the very object
    // that the source still points to.
    VariantClear(target);
    target = copy;
    return S_OK;
}

HRESULT VariantChangeType(VARIANT& target, const VARIANT& source, VARTYPE type)
{
    VARIANT result;
    result.vt = type;
    HRESULT outcome = S_OK;
    // Types that have no conversion, such as VT_NULL or an object, can still be copied to their
    // own type.
    if (type == source.vt)
        return VariantCopy(target, source);
    if (type == VT_BSTR)
    {
        const auto text = AsText(source);
        if (!text)
            return DISP_E_TYPEMISMATCH;
        result.bstrVal = Bstr(*text).Detach();
    }
    else if (type != VT_EMPTY)
    {
        const auto number = ToNumber(source);
        outcome = number ? StoreNumber(result, *number) : DISP_E_TYPEMISMATCH;
    }
    // The source has been read by now, so it may be the target itself. Text "300" to VT_UI1 ends
    // in DISP_E_OVERFLOW and does not get here.
    if (Succeeded(outcome))
    {
        VariantClear(target);
        target = result;
    }
    return outcome;
}

Variant::Variant(const VARIANT& value)
{
    VariantCopy(m_value, value);
}

Variant::Variant(std::string_view text)
{
    m_value.vt = VT_BSTR;
    m_value.bstrVal = Bstr(text).Detach();
}

Variant::Variant(std::int32_t number)
{
    m_value.vt = VT_I4;
    m_value.lVal = number;
}

Variant::Variant(std::uint32_t number)
{
    m_value.vt = VT_UI4;
    m_value.ulVal = number;
}

Variant::Variant(double number)
{
    m_value.vt = VT_R8;
    m_value.dblVal = number;
}

VARIANT* Variant::Receive()
{
    // Whoever fills an out-argument may overwrite it without clearing, which would leak what is
    // held.
    VariantClear(m_value);
    return &m_value;
}

Variant Variant::ChangeType(VARTYPE type) const
{
    Variant result;
    Check(VariantChangeType(result.m_value, m_value, type));
    return result;
}

std::string Variant::ToText() const
{
    // The converted temporary owns the string and lives until the whole expression is done, so the
    // text is copied in time.
    return Com::ToText(ChangeType(VT_BSTR).m_value.bstrVal);
}
}
