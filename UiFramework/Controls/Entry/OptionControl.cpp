/*
 * Shows a list of choices as radio buttons in a grid and commits a choice as soon as it is
 * clicked. The index of a choice in `m_choices` is also the id of its button, and every method
 * relies on this to get from one to the other. Values travel as tags, captions are for display
 * only.
 */
#include "UiFramework/Controls/Entry/OptionControl.h"

#include "UiFramework/Basics/ValueConversions.h"
#include "UiFramework/Basics/XmlHelpers.h"
#include "UiFramework/Controls/Parts.h"

#include <QButtonGroup>
#include <QGridLayout>
#include <QRadioButton>
#include <algorithm>

CFdtOptionControl::CFdtOptionControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : CFdtEntryControl(layout, controller, view), m_choices(ReadChoices(layout.element)),
      m_buttons(new QButtonGroup(this))
{
    auto* const field = new QWidget(this);
    auto* const grid = new QGridLayout(field);
    grid->setContentsMargins(0, 1, 0, 1);
    grid->setHorizontalSpacing(20);

    const bool inLines = ReadFlag(layout.element, "horizontal", false);
    // The default is greater than any real number of choices, so without the attribute all buttons
    // share one line.
    const std::uint32_t wanted = ParseULong(SelectNodeValue(layout.element, "./@itemsEachLine", "4294967295"));
    const int perLine = wanted == 0 || wanted > m_choices.size() ? std::max(1, static_cast<int>(m_choices.size()))
                                                                 : static_cast<int>(wanted);
    for (int i = 0; i < static_cast<int>(m_choices.size()); ++i)
    {
        auto* const button = new QRadioButton(EscapeShortcuts(m_choices[static_cast<std::size_t>(i)].caption), field);
        const int line = i / perLine;
        const int place = i % perLine;
        grid->addWidget(button, inLines ? line : place, inLines ? place : line);
        m_buttons->addButton(button, i);
        Watch(button);
    }
    // Reacts to clicks, not to `setChecked`, so a value shown by `ShowInput` is not committed
    // back.
    connect(m_buttons, &QButtonGroup::idClicked, this, [this] {
        OnInput();
        Commit();
    });
    SetEntryField(field);
}

CFdtEntryControl::Input CFdtOptionControl::ToInput(const std::string& value) const
{
    const bool isOption = std::ranges::find(m_choices, value, &CChoice::tag) != m_choices.end();
    return isOption ? std::optional(value) : std::nullopt;
}

void CFdtOptionControl::ShowInput(const Input& input)
{
    // An empty input equals no tag. The search then ends at `end()`, whose index is no button's
    // id, and all buttons are unchecked.
    const auto choice = std::ranges::find(m_choices, input, &CChoice::tag);
    // An exclusive group keeps one button checked.
    m_buttons->setExclusive(false);
    for (QAbstractButton* const button : m_buttons->buttons())
        button->setChecked(m_buttons->id(button) == choice - m_choices.begin());
    m_buttons->setExclusive(true);
}

CFdtEntryControl::Input CFdtOptionControl::GetInput() const
{
    const int id = m_buttons->checkedId();
    return id < 0 ? std::nullopt : std::optional(m_choices[static_cast<std::size_t>(id)].tag);
}

std::unique_ptr<CValueSetEvent> CFdtOptionControl::MakeEvent(EventSource source) const
{
    // Needs a checked button, since `checkedId` is -1 without one.
    return std::make_unique<COptionSetEvent>(std::move(source),
                                             m_choices[static_cast<std::size_t>(m_buttons->checkedId())]);
}
