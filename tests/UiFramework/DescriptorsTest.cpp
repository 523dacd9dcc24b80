/*
 * Checks how descriptions of parameters are read from XML text into descriptor objects. The first
 * test goes through the factory, which asks a scripted core for a kind and a text and then picks
 * and fills a descriptor. The other tests skip the core and load a text straight into a descriptor
 * by way of Load. They mostly look at what is left after missing, malformed or overflowing
 * attributes.
 */
#include "UiFramework/Descriptors/DateOrTimeDescriptor.h"
#include "UiFramework/Descriptors/EnumDescriptors.h"
#include "UiFramework/Descriptors/ParameterDescriptionFactory.h"
#include "UiFramework/Descriptors/ValueArrayDescriptor.h"
#include "UiFramework/Descriptors/ValueDescriptors.h"

#include <doctest/doctest.h>

TEST_SUITE_BEGIN("UiFramework");

namespace
{
using Com::BSTR;
using Com::HRESULT;
using Com::VARIANT_BOOL;

// A core that describes every parameter in the same way.
class CDescribingCore final : public Com::Object<Fdt::IParameterAccess>
{
public:
    std::int32_t parameterType = 0;
    std::string controlData;
    HRESULT result = Com::S_OK;
    int calls = 0;

    HRESULT GetParameterDescription(std::int32_t, std::int32_t, std::int32_t* type, BSTR* data) override
    {
        // Failing requests are counted too, so the count tells how often the factory really asked.
        ++calls;
        *type = parameterType;
        // The kind has been written by now even if the request fails; the text is handed over only
        // on success.
        return Com::Failed(result) ? result : Com::Return(data, controlData);
    }

    HRESULT GetLayoutDescription(BSTR, std::int32_t, BSTR*) override { return Com::E_NOTIMPL; }
    HRESULT GetViewData(BSTR, std::int32_t, std::int32_t, BSTR*) override { return Com::E_NOTIMPL; }
    HRESULT GetViewDataEx(std::int32_t, BSTR, BSTR*) override { return Com::E_NOTIMPL; }
    HRESULT SetEngineeringValue(std::int32_t, std::int32_t, BSTR, BSTR*) override { return Com::E_NOTIMPL; }
    HRESULT RequestParameterRead(std::int32_t, BSTR, std::int32_t, VARIANT_BOOL, VARIANT_BOOL*) override
    {
        return Com::E_NOTIMPL;
    }
    HRESULT RequestParameterWrite(std::int32_t, BSTR, std::int32_t, VARIANT_BOOL, VARIANT_BOOL*) override
    {
        return Com::E_NOTIMPL;
    }
    HRESULT CancelParameterReads(BSTR, VARIANT_BOOL, VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT CancelParameterWrites(BSTR, VARIANT_BOOL, VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT ManageEditSession(std::int32_t, std::int32_t, BSTR, VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT GetUserInterfaceKind(BSTR, std::int32_t*) override { return Com::E_NOTIMPL; }
    HRESULT GetViewLayout(BSTR, std::int32_t, std::int32_t, BSTR*) override { return Com::E_NOTIMPL; }
};

// Returns the descriptor by value, so if loading throws, the caller gets no object to look at.
template <class Descriptor>
Descriptor Load(const std::string& controlData)
{
    Descriptor descriptor;
    descriptor.LoadControlData(controlData);
    return descriptor;
}
}

TEST_CASE("a parameter is described as its kind asks, and each request asks the core anew")
{
    const auto core = Com::Make<CDescribingCore>();
    CParameterDescriptionFactory factory{Com::Ptr<Fdt::IParameterAccess>(core)};
    core->controlData = "<ControlData label='Range' value='5' min='-40' max='850' valueType='efloat'/>";
    auto* const number = dynamic_cast<CNumericParameterDescriptor*>(factory.GetParameterDescription(1, 7));
    REQUIRE(number);
    CHECK(number->GetLabel() == "Range");
    CHECK(number->GetMaximum() == "850");
    CHECK(number->GetValueType() == EValueType::Float);

    core->controlData = "<ControlData value='6'/>";
    // The factory fills and returns the same object again, so a pointer from an earlier request
    // now shows the newer description.
    CHECK(factory.GetParameterDescription(2, 7) == number);
    CHECK(number->GetValue() == "6");
    // The second text has no label, and the one from the first text must not linger.
    CHECK(number->GetLabel().empty());
    // A text that is not XML leaves the descriptor as the last good one filled it, though the core
    // has been asked a third time.
    core->controlData = "no document";
    factory.GetParameterDescription(1, 7);
    CHECK(number->GetValue() == "6");
    CHECK(core->calls == 3);

    // A kind without a descriptor yields null and no exception.
    core->parameterType = 5;
    CHECK(factory.GetParameterDescription(1, 8) == nullptr);
    // For kind 6 the valueType decides as well: ECustomDate yields null, EDate a descriptor for
    // dates.
    core->parameterType = 6;
    core->controlData = "<ControlData valueType='ECustomDate'/>";
    CHECK(factory.GetParameterDescription(1, 8) == nullptr);
    core->controlData = "<ControlData valueType='EDate' value='2023-5-7 later'/>";
    CHECK(dynamic_cast<CDateOrTimeParameterDescriptor*>(factory.GetParameterDescription(1, 8)));
    // A failed HRESULT from the core arrives as an exception, unlike an unsupported kind.
    core->result = Com::E_FAIL;
    CHECK_THROWS_AS(factory.GetParameterDescription(1, 7), Com::ComError);
}

TEST_CASE("texts of descriptions are read strictly")
{
    CHECK(ValueTypeFromName("EUINT8") == EValueType::UInt8);
    CHECK(ValueTypeFromName(" EUInt8") == EValueType::Unknown);

    // A length of -1 means that none could be read. A leading blank is allowed, a trailing one is
    // not, and 4294967296 is 2 to the power of 32, which must not wrap round to 0.
    const auto length = [](const std::string& text) {
        return Load<CStringParameterDescriptor>("<ControlData stringLength='" + text + "'/>").GetStringLength();
    };
    CHECK(length(" 32") == 32);
    for (const char* none : {"", "32 ", "0x20", "4294967296"})
        CHECK(length(none) == -1);

    // Two choices share the tag 1, and the fourth has no tag at all.
    const auto enumeration = Load<CEnumParameterDescriptor>(
        "<ViewData><ControlData><ChoiceCollection><Choice caption='Off' tag='0'/><Choice caption='On' tag='1'/>"
        "<Choice caption='Later' tag='1'/><Choice caption='None'/><Choice caption='After' tag='3'/></ChoiceCollection>"
        "</ControlData></ViewData>");
    CHECK(enumeration.GetChoices().size() == 3);
    // Tags are compared as numbers, so " 01" finds tag 1; of the two choices that have it, the
    // later one wins.
    CHECK(enumeration.FindCaption(" 01") == "Later");
    // The choice with tag 3 stands behind the one without a tag and is not taken in.
    CHECK_FALSE(enumeration.FindCaption("3"));
    CHECK_FALSE(enumeration.FindCaption(""));

    // Declared here and not made by Load, because it has to outlive the exception to be examined.
    CBitEnumParameterDescriptor bits;
    CHECK_THROWS(bits.LoadControlData("<ControlData><BitEnumeratorList><BitEnumerator label='a' value='1'/>"
                                      "<BitEnumerator label='b'/></BitEnumeratorList></ControlData>"));
    // The entry read before the faulty one stays.
    CHECK(bits.GetBitEnumerators().size() == 1);

    const auto array = Load<CFFValueArrayParameterDescriptor>(
        "<ControlData><FFValueArray elementType='t' valueType='v'><ArrayElement index='2' value='a'/>"
        "<ArrayElement index='0' description='b'/></FFValueArray></ControlData>");
    // Elements keep the order of the document, not that of their indexes, and a missing attribute
    // becomes an empty text.
    CHECK(array.GetElements() ==
          std::vector<CFFValueArrayParameterDescriptor::ValueArrayElement>{{"2", "a", ""}, {"0", "", "b"}});
}

TEST_CASE("a date or time is taken apart whole or not at all")
{
    const auto load = [](const std::string& type, const std::string& value) {
        return Load<CDateOrTimeParameterDescriptor>("<ControlData valueType='" + type + "' value='" + value + "'/>");
    };
    CHECK(load("EDate", "2023-05-17").GetDate().day == 17);
    // A refused date leaves the day at 1, whichever part of the text was wrong.
    for (const char* none : {"17.05.2023", "20231-05-17", "2023-05"})
        CHECK(load("EDate", none).GetDate().day == 1);
    // The milliseconds stand before the dash and the days after it. Without the dash nothing is
    // taken, so "1500" gives 0.
    CHECK(load("EFFDuration", "1500-3").GetMilliseconds() == 1500);
    CHECK(load("EFFDuration", "1500-3").GetDays() == 3);
    CHECK(load("EFFDuration", "1500").GetMilliseconds() == 0);
    // Time values are read leniently: leading blanks are skipped, reading stops at the first
    // character that is no digit, and a number too large is cut to the limit.
    CHECK(load("EFFTimeValue", "  -42abc").GetTimeValue() == -42);
    CHECK(load("EFFTimeValue", "99999999999999999999").GetTimeValue() == INT64_MAX);
    const auto whole = load("EFFDateAndTime", "2023-05-17 08:30:05.250 3 1");
    CHECK(whole.GetTime().milliseconds == 250);
    CHECK(whole.GetSecondFlag() == 1);
    // With the last number missing, even the date in front stays unread.
    CHECK(load("EFFDateAndTime", "2023-05-17 08:30:05.250 3").GetDate().year == 0);
}
