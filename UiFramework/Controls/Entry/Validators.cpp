/*
 * Builds validators that judge an entry and return a message, or an empty text when it passes. The
 * type in the `Validator` element selects the number type and the radix, and types that are no
 * numeric range go to the custom factory. One template serves all number types: it parses the
 * limits once, then parses and compares each entry. When building throws, the public functions
 * return null, which the text controls take as no check.
 */
#include "UiFramework/Controls/Entry/Validators.h"

#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"
#include "UiFramework/Basics/ValueConversions.h"
#include "UiFramework/Basics/XmlHelpers.h"

#include <exception>
#include <fmt/format.h>
#include <limits>
#include <type_traits>

namespace
{
std::string Fill(std::string text, std::string_view placeholder, const std::string& value)
{
    if (const std::size_t position = text.find(placeholder); position != std::string::npos)
        text.replace(position, placeholder.size(), value);
    return text;
}

// Limits as the control element writes them.
struct Limits
{
    std::string minimum;
    std::string maximum;
    std::string step;
};

template <class Number>
using Parser = Number (*)(std::string_view);

template <class Number>
Number ParseOr(const std::string& text, Parser<Number> parse, Number defaultValue)
{
    // An empty limit leaves its side of the range open, and an empty step gives 0, which turns the
    // division test off.
    return text.empty() ? defaultValue : parse(text);
}

template <class Number>
class TValidatorNumericRange final : public IValidator
{
public:
    // The limits may be written in another radix than the entries.
    TValidatorNumericRange(const Limits& limits, Parser<Number> parseLimit, Parser<Number> parseEntry,
                           const ITextResource& texts)
        : m_minimum(ParseOr(limits.minimum, parseLimit, lowest)),
          m_maximum(ParseOr(limits.maximum, parseLimit, highest)), m_step(ParseOr(limits.step, parseLimit, Number())),
          m_parseEntry(parseEntry), m_texts(texts)
    {
    }

    std::string Validate(std::string_view text) const override
    {
        try
        {
            // The parser reports a text that is no number by throwing, and the handler turns that
            // into a message.
            return Judge(m_parseEntry(text));
        }
        catch (const std::exception&)
        {
            return m_texts.GetTextById(isWhole ? UiText::NoWholeNumber : UiText::NoNumber);
        }
    }

    std::string ValidateNumber(std::uint32_t number) const override { return Judge(static_cast<Number>(number)); }

private:
    static constexpr bool isWhole = std::is_integral_v<Number>;
    // For fractions an open side is infinite, so no finite number can lie beyond it.
    static constexpr Number lowest =
        isWhole ? std::numeric_limits<Number>::lowest() : -std::numeric_limits<Number>::infinity();
    static constexpr Number highest =
        isWhole ? std::numeric_limits<Number>::max() : std::numeric_limits<Number>::infinity();
    // Limits of fractions were rounded on their way here.
    static constexpr Number tolerance = isWhole ? Number() : static_cast<Number>(0.00001);

    static std::string ToText(Number number)
    {
        if constexpr (isWhole)
            return fmt::to_string(number);
        else
            return fmt::format("{:g}", number);
    }

    std::string Judge(Number number) const
    {
        // The subtraction runs only once the number is known to be smaller, so unsigned numbers do
        // not wrap around. With a maximum of 0.1, the line below lets 0.100005 pass and refuses
        // 0.1001.
        const bool tooSmall = number < m_minimum && !(m_minimum - number <= tolerance);
        const bool tooGreat = number > m_maximum && !(number - m_maximum <= tolerance);
        if (tooSmall || tooGreat)
            return Fill(Fill(m_texts.GetTextById(UiText::NumberOutOfRange), "{min}", ToText(m_minimum)), "{max}",
                        ToText(m_maximum));
        if constexpr (isWhole)
        {
            // The step counts from zero and not from the minimum: with a minimum of 5 and a step
            // of 10, 15 is refused and 20 passes. Testing for a step above 0 first also avoids a
            // division by zero.
            if (m_step > 0 && number % m_step != 0)
                return Fill(m_texts.GetTextById(UiText::NotDivisible), "{step}", ToText(m_step));
        }
        return {};
    }

    Number m_minimum;
    Number m_maximum;
    Number m_step;
    Parser<Number> m_parseEntry;
    // Held by reference, so the texts must outlive the validator.
    const ITextResource& m_texts;
};

// Puts the radix into the type, as a `Parser` takes nothing but the text.
template <int radix>
std::uint32_t ParseRadix(std::string_view text)
{
    return ParseULong(text, radix);
}

// Limits may be decimal or have a prefix of their own.
std::uint32_t ParseAnyRadix(std::string_view text)
{
    if (text.starts_with("0x") || text.starts_with("0X"))
        return ParseULong(text, 16);
    // "010" is read as octal and gives 8. A single "0" has no prefix and is read as decimal.
    return ParseULong(text, text.size() > 1 && text.starts_with('0') ? 8 : 10);
}

template <int radix>
std::unique_ptr<IValidator> CreateRadixValidator(const Limits& limits, const ITextResource& texts)
{
    // The step is left out, so entries in these radixes are not tested for division. The limits in
    // a message are decimal whatever the radix of the entry: a minimum of 0x10 appears as 16.
    return std::make_unique<TValidatorNumericRange<std::uint32_t>>(Limits{limits.minimum, limits.maximum, {}},
                                                                   ParseAnyRadix, ParseRadix<radix>, texts);
}

std::unique_ptr<IValidator> CreateDoubleValidator(const Limits& limits, const ITextResource& texts)
{
    return std::make_unique<TValidatorNumericRange<double>>(Limits{limits.minimum, limits.maximum, {}}, ParseDouble,
                                                            ParseDouble, texts);
}

std::unique_ptr<IValidator> Create(const Xml::Node& element, const Xml::Node& validator, const ITextResource& texts,
                                   const ICustomValidatorFactory* custom)
{
    const Limits limits{SelectNodeValue(validator, "./@min"), SelectNodeValue(validator, "./@max"),
                        SelectNodeValue(validator, "./@step")};
    const std::string type = SelectNodeValue(validator, "./@type");
    const bool isNumber = type == "numericRange";
    // A plain numeric range becomes binary through the format "%b", so this must be decided before
    // the plain ranges below.
    if (type == "numericRange_bin" || (isNumber && SelectNodeValue(element, "./@editFormat") == "%b"))
        return CreateRadixValidator<2>(limits, texts);
    if (type == "numericRange_Hexa" || type == "numericRange_hex")
        return CreateRadixValidator<16>(limits, texts);
    if (type == "numericRange_double")
        return CreateDoubleValidator(limits, texts);
    // Without a factory the result is null, and the entry gets no validator.
    if (!isNumber)
        return custom ? custom->CreateValidator(validator, texts) : nullptr;
    // Unsigned types need a parser of their own; every other value type, or none, is read as
    // signed. Both use 64 bits, so an entry just above a 32-bit limit is still parsed and gets the
    // range message.
    if (SelectNodeValue(element, "./@valueType").starts_with("EUInt"))
        return std::make_unique<TValidatorNumericRange<std::uint64_t>>(limits, ParseUInt64, ParseUInt64, texts);
    return std::make_unique<TValidatorNumericRange<std::int64_t>>(limits, ParseInt64, ParseInt64, texts);
}
}

std::unique_ptr<IValidator> CreateValidator(const Xml::Node& element, const ITextResource& texts,
                                            const ICustomValidatorFactory* custom)
{
    try
    {
        // An element without a `Validator` child gives null, the same result as one whose limits
        // can't be parsed.
        const Xml::Node validator = element.Select("./Validator");
        return validator ? Create(element, validator, texts, custom) : nullptr;
    }
    catch (const std::exception&)
    {
        return nullptr;
    }
}

std::unique_ptr<IValidator> CreateValidator(const Xml::Node& element, const IUIController& controller)
{
    return CreateValidator(element, controller.GetTextProvider(), controller.GetCustomValidatorFactory());
}

std::unique_ptr<IValidator> CreateRangeValidator(const std::string& minimum, const std::string& maximum,
                                                 const ITextResource& texts)
{
    try
    {
        // With both limits empty there is still a validator, which then refuses only what
        // `ParseDouble` throws on.
        return CreateDoubleValidator({minimum, maximum, {}}, texts);
    }
    catch (const std::exception&)
    {
        return nullptr;
    }
}
