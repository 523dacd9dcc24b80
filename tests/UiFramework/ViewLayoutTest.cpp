/*
 * Puts boxes of known size into a view, lets the named layout arrange them and compares the
 * resulting geometry with positions worked out by hand. The first test gives the boxes fixed sizes
 * and checks places; the second lets them shrink and checks widths at the narrowest and at a
 * generous view.
 */
#include "UiFramework/Layout/ViewLayout.h"

#include "UiFramework/Controls/FdtControlBase.h"
#include "tests/UiFramework/FakeController.h"

#include <doctest/doctest.h>

namespace
{
// One box and the place where it must end up. The defaults describe an ungrouped box in the first
// column that begins a new row.
struct Item
{
    QSize size;
    int groupType = 0;
    int column = 0;
    bool newRow = true;
    // Also handed to the control as its described position, which is where the last subcase gets
    // its places from.
    QPoint expected{};
    bool expanding = false;
};

// A control without content whose size hint is the given size, so that the expected positions
// depend on the layout alone and not on fonts or style.
class CBox final : public CFdtControlBase
{
public:
    CBox(const ControlLayout& layout, IUIController& controller, QWidget* view, const Item& item)
        : CFdtControlBase(layout, controller, view), m_size(item.size)
    {
        setSizePolicy(item.expanding ? QSizePolicy::Expanding : QSizePolicy::Fixed, QSizePolicy::Fixed);
    }
    QSize sizeHint() const override { return m_size; }

private:
    QSize m_size;
};
}

TEST_CASE("a view's layout places the controls")
{
    std::string name;
    std::vector<Item> items;
    SUBCASE("in one column, rows of text closer together")
    {
        name = "SingleColumnLayout";
        // Each top is the previous bottom plus a gap: 20 + 24 + 16 = 60, then 60 + 18 + 8 = 86,
        // then 86 + 40 + 8 = 134.
        items = {{.size{200, 24}, .expected{24, 20}},
                 {.size{150, 18}, .expected{24, 60}},
                 {.size{300, 40}, .expected{24, 86}},
                 {.size{10, 10}, .expected{24, 134}}};
    }
    SUBCASE("in one column, the members of a group side by side")
    {
        name = "SingleColumnLayout";
        // The second member stands at 24 + 100 + 24 = 148. The higher one sets the height of the
        // row: 20 + 60 + 8 = 88. The last box has the same group number but starts a row of its
        // own, because an ungrouped box stands between.
        items = {{.size{100, 24}, .groupType = 5, .expected{24, 20}},
                 {.size{80, 60}, .groupType = 5, .expected{148, 20}},
                 {.size{50, 24}, .expected{24, 88}},
                 {.size{50, 24}, .groupType = 5, .expected{24, 128}}};
    }
    SUBCASE("in two columns")
    {
        name = "DoubleColumnLayout";
        // Without a new row a box goes on in its own column: the third stands at 20 + 24 + 8 = 52,
        // although its neighbour reaches down to 70.
        items = {{.size{200, 24}, .expected{24, 20}},
                 {.size{100, 50}, .column = 1, .newRow = false, .expected{320, 20}},
                 {.size{100, 24}, .newRow = false, .expected{24, 52}},
                 {.size{100, 24}, .expected{24, 84}}};
    }
    SUBCASE("where the description wants them")
    {
        name = "DummyLayout";
        items = {{.size{100, 20}, .expected{10, 10}}, {.size{30, 30}, .expected{200, 50}}};
    }

    // Declared before the view and so destroyed after it, because the boxes in the view were given
    // a reference to it.
    CFakeController controller;
    QWidget view;
    CViewLayout* const layout = CreateViewLayout(name, true, &view);
    std::vector<CBox*> boxes;
    for (const Item& item : items)
    {
        ControlLayout place;
        place.groupType = item.groupType;
        place.column = item.column;
        place.newRow = item.newRow;
        place.position = item.expected;
        boxes.push_back(new CBox(place, controller, &view, item));
        layout->addWidget(boxes.back());
    }
    view.resize(800, 600);
    // The view isn't shown, so the layout has to be made to do its work before positions are read.
    layout->activate();
    for (std::size_t index = 0; index < items.size(); ++index)
    {
        CAPTURE(index);
        CHECK(boxes[index]->pos() == items[index].expected);
        CHECK(boxes[index]->size() == items[index].size);
        // All of it can be scrolled to.
        CHECK(layout->minimumSize().width() >= boxes[index]->geometry().right());
        CHECK(layout->heightForWidth(800) >= boxes[index]->geometry().bottom());
    }
}

TEST_CASE("in a narrow view the controls give what width they can spare")
{
    CFakeController controller;
    for (const std::string name : {"SingleColumnLayout", "DoubleColumnLayout"})
    {
        CAPTURE(name);
        QWidget view;
        CViewLayout* const layout = CreateViewLayout(name, false, &view);
        std::vector<CBox*> boxes;
        for (const int column : {0, 1})
        {
            ControlLayout place;
            place.column = column;
            boxes.push_back(new CBox(place, controller, &view, {.size{300, 24}}));
            // Replaces the fixed policy from the constructor, under which the box couldn't shrink
            // from 300 to its minimum of 100.
            boxes.back()->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
            boxes.back()->setMinimumWidth(100);
            layout->addWidget(boxes.back());
        }
        const int narrowest = layout->minimumSize().width();
        layout->setGeometry({0, 0, narrowest, 600});
        CHECK(boxes[0]->width() == 100);
        CHECK(boxes[1]->width() == 100);
        // In Qt right() is the last pixel inside, x + width - 1, so "less than" means that the box
        // fits completely.
        CHECK(boxes[1]->geometry().right() < narrowest);
        // With room to spare both boxes return to their hint of 300 and don't grow beyond it.
        layout->setGeometry({0, 0, 1000, 600});
        CHECK(boxes[0]->width() == 300);
        CHECK(boxes[1]->width() == 300);
    }
}
