#include "UiFramework/Layout/ControlFactory.h"

#include "Platform/System/Files.h"
#include "UiFramework/Basics/HelpContext.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/ValueConversions.h"
#include "UiFramework/Basics/XmlHelpers.h"
#include "UiFramework/Controls/ButtonControls.h"
#include "UiFramework/Controls/CustomDialogControl.h"
#include "UiFramework/Controls/Display/GaugeControls.h"
#include "UiFramework/Controls/Display/ImageControl.h"
#include "UiFramework/Controls/Display/LEDControls.h"
#include "UiFramework/Controls/Display/TextControls.h"
#include "UiFramework/Controls/Entry/BitEnumeratedControl.h"
#include "UiFramework/Controls/Entry/ComboBoxControl.h"
#include "UiFramework/Controls/Entry/DatePickerControl.h"
#include "UiFramework/Controls/Entry/EnumTextControl.h"
#include "UiFramework/Controls/Entry/IPAddressControl.h"
#include "UiFramework/Controls/Entry/NumericControl.h"
#include "UiFramework/Controls/Entry/OptionControl.h"

#include <algorithm>
#include <array>
#include <exception>
#include <fmt/format.h>

namespace
{
template <class Control>
CFdtControlBase* Create(const ControlLayout& layout, IUIController& controller, QWidget* view)
{
    return new Control(layout, controller, view);
}

// One whose element may hold a first value, as control data do.
template <class Control>
CFdtControlBase* Filled(const ControlLayout& layout, IUIController& controller, QWidget* view)
{
    CFdtControlBase* const control = Create<Control>(layout, controller, view);
    control->SetFromControlData(layout.element);
    return control;
}

struct ControlKind
{
    std::string_view elementName;
    CFdtControlBase* (*create)(const ControlLayout&, IUIController&, QWidget*);
};
constexpr auto controlKinds = std::to_array<ControlKind>({{"FdtTextControl", Create<CFdtTextControl>},
                                                          {"FdtPackedAsciiControl", Create<CFdtPackedAsciiControl>},
                                                          {"FdtNumericControl", Create<CFdtNumericControl>},
                                                          {"FdtEnumTextControl", Create<CFdtEnumTextControl>},
                                                          {"FdtDatePickerControl", Create<CFdtDatePickerControl>},
                                                          {"FdtIPAddressControl", Filled<CFdtIPAddressControl>},
                                                          {"FdtComboBoxControl", Create<CFdtComboBoxControl>},
                                                          {"FdtCustomComboBoxControl", Create<CFdtComboBoxControl>},
                                                          {"FdtOptionControl", Create<CFdtOptionControl>},
                                                          {"FdtBitEnumeratedControl", Create<CFdtBitEnumeratedControl>},
                                                          {"FdtAnalogDisplayControl", Filled<CFdtAnalogDisplayControl>},
                                                          {"FdtFloatBarControl", Create<CFdtFloatBarControl>},
                                                          {"FdtLEDControl", Filled<CFdtLEDControl>},
                                                          {"FdtLEDControl2", Filled<CFdtLEDControl2>},
                                                          {"FdtBitControl", Filled<CFdtBitControl>},
                                                          {"FdtButtonControl", Filled<CFdtButtonControl>},
                                                          {"FdtLabelButtonControl", Filled<CFdtLabelButtonControl>},
                                                          {"FdtCaptionControl", Create<CFdtCaptionControl>},
                                                          {"FdtStaticTextControl", Create<CFdtStaticTextControl>},
                                                          {"FdtStaticControl", Create<CFdtStaticControl>},
                                                          {"FdtImageControl", Create<CFdtImageControl>},
                                                          {"FdtCustomDialogControl", Create<CFdtCustomDialogControl>}});

std::uint32_t ReadControlId(const Xml::Node& element)
{
    // Only the thread of the windows makes controls.
    static std::uint32_t nextId = 20000;
    const std::uint32_t id = ParseULongUnchecked(SelectNodeValue(element, "./@controlId"));
    return id != 0 ? id : nextId++;
}

int ReadColumn(const Xml::Node& element)
{
    try
    {
        return ParseLong(SelectNodeValue(element, ".//Location/@column", "0"));
    }
    catch (const std::exception&)
    {
        return 1;
    }
}

int ReadPixels(const Xml::Node& element, std::string_view path, int defaultValue = 0)
{
    const std::int32_t pixels = ParseLong(SelectNodeValue(element, path, "0"));
    return pixels > 0 ? pixels : defaultValue;
}

ControlLayout ReadLayout(const Xml::Node& element, int labelWidth)
{
    ControlLayout layout;
    layout.element = element;
    layout.controlId = ReadControlId(element);
    layout.tag = SelectNodeValue(element, "./@tag");
    layout.label = SelectNodeValue(element, "./@label");
    layout.unit = SelectNodeValue(element, "./@unit");
    layout.enabled = SelectNodeValue(element, "./@enabled", "1") == "1";
    layout.groupType = ParseLong(SelectNodeValue(element, "./@groupType", "0"));
    layout.newRow = SelectNodeValue(element, ".//Location/@newRow", "1") != "0";
    layout.column = ReadColumn(element);
    layout.position = QPoint(static_cast<int>(ParseULongUnchecked(SelectNodeValue(element, ".//Location/@x"))),
                             static_cast<int>(ParseULongUnchecked(SelectNodeValue(element, ".//Location/@y"))));
    layout.width = ReadPixels(element, "./OverwriteSize/@controlWidth");
    layout.height = ReadPixels(element, "./OverwriteSize/@controlHeight");
    layout.labelWidth = ReadPixels(element, "./OverwriteLabelWidth/@labelWidth", labelWidth);
    layout.showInstanceDatasetIcon = TextToBool(SelectNodeValue(element, "./@showInstanceDatasetIcon"));
    layout.enableIconTooltip = SelectNodeValue(element, "//ApplicationArea/@enableIconTooltip") == "1";
    return layout;
}
}

CFdtControlBase* CreateControl(const Xml::Node& element, IUIController& controller, QWidget* view, int labelWidth)
{
    if (!element || element.Type() != Xml::NodeType::Element)
        return nullptr;
    const auto kind = std::ranges::find(controlKinds, element.Name(), &ControlKind::elementName);
    const ICustomFdtControlFactory* const custom = controller.GetCustomControlFactory();
    if (kind == controlKinds.end() && !custom)
        return nullptr;
    try
    {
        const ControlLayout layout = ReadLayout(element, labelWidth);
        CFdtControlBase* const control = kind != controlKinds.end() ? kind->create(layout, controller, view)
                                                                    : custom->CreateControl(layout, controller, view);
        if (!control)
            return nullptr;
        ReadHelpContextId(*control, element, "helpContextID");
        return control;
    }
    catch (const std::exception& error)
    {
        System::DebugOutput(fmt::format("No control for {}: {}\n", element.ToXml(), error.what()));
        return nullptr;
    }
}
