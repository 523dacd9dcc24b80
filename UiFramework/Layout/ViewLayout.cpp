#include "UiFramework/Layout/ViewLayout.h"

#include "UiFramework/Controls/FdtControlBase.h"

#include <QFrame>
#include <algorithm>

namespace
{
// Between the members of a group.
constexpr int groupGap = 24;
// From one ordinary row to the next.
constexpr int rowPitch = 40;
constexpr int columnGap = 96;

// Rows of text alone stand closer together.
bool IsTextRow(int height)
{
    return height == 12 || height == 18;
}
}

void CViewLayout::Arrangement::Add(const QRect& place)
{
    places.push_back(place);
    right = std::max(right, place.x() + place.width());
    bottom = std::max(bottom, place.y() + place.height());
}

QLayoutItem* CViewLayout::itemAt(int index) const
{
    return index >= 0 && index < count() ? m_items[static_cast<std::size_t>(index)].get() : nullptr;
}

QLayoutItem* CViewLayout::takeAt(int index)
{
    if (!itemAt(index))
        return nullptr;
    const auto place = m_items.begin() + index;
    QLayoutItem* const item = place->release();
    m_items.erase(place);
    return item;
}

QSize CViewLayout::sizeHint() const
{
    const int width = minimumSize().width();
    return {width, heightForWidth(width)};
}

void CViewLayout::setGeometry(const QRect& area)
{
    QLayout::setGeometry(area);
    const Arrangement arrangement = Arrange(area.width());
    for (std::size_t index = 0; index < m_items.size(); ++index)
        m_items[index]->setGeometry(arrangement.places[index].translated(area.topLeft()));
}

const CFdtControlBase& CViewLayout::Control(std::size_t index) const
{
    return static_cast<const CFdtControlBase&>(*m_items[index]->widget());
}

QSize CViewLayout::SizeWithin(std::size_t index, int columnWidth) const
{
    const QLayoutItem& item = *m_items[index];
    const QSize hint = item.sizeHint();
    const int narrow = std::clamp(columnWidth, std::min(MinimumWidth(index), hint.width()), hint.width());
    const int width = item.expandingDirections() & Qt::Horizontal ? std::max(narrow, columnWidth) : narrow;
    return {width, item.hasHeightForWidth() ? item.heightForWidth(width) : hint.height()};
}

CViewLayout::Arrangement CSingleColumnLayout::Arrange(int width) const
{
    Arrangement arrangement;
    const int available = width - 2 * leftMargin;
    int group = 0;
    int rowTop = 0;
    int rowHeight = 12;
    for (std::size_t index = 0; index < Size(); ++index)
    {
        const int nextGroup = Control(index).GetLayout().groupType;
        const bool joinsRow = nextGroup != 0 && nextGroup == group;
        const QSize size = SizeWithin(index, nextGroup == 0 ? available : NaturalWidth(index));
        int x = leftMargin;
        if (joinsRow)
        {
            const QRect& neighbour = arrangement.places.back();
            x = neighbour.x() + neighbour.width() + groupGap;
            rowHeight = std::max(rowHeight, size.height());
        }
        else
        {
            rowTop += IsTextRow(rowHeight) ? rowHeight + spacing : std::max(rowPitch, rowHeight + spacing);
            rowHeight = size.height();
        }
        arrangement.Add({QPoint(x, rowTop), size});
        group = nextGroup;
    }
    return arrangement;
}

CDoubleColumnLayout::CDoubleColumnLayout(QWidget* parent, bool verticalDivider) : CViewLayout(parent)
{
    if (!verticalDivider)
        return;
    m_divider = new QFrame(parent);
    m_divider->setFrameStyle(QFrame::VLine | QFrame::Sunken);
}

std::array<int, 2> CDoubleColumnLayout::ColumnWidths(int width) const
{
    std::array<int, 2> natural{};
    std::array<int, 2> minimum{};
    for (std::size_t index = 0; index < Size(); ++index)
    {
        const std::size_t column = Control(index).GetLayout().column != 0 ? 1 : 0;
        natural[column] = std::max(natural[column], NaturalWidth(index));
        minimum[column] = std::max(minimum[column], std::min(MinimumWidth(index), NaturalWidth(index)));
    }
    // Both give what they can spare, in proportion.
    const int spare = natural[0] - minimum[0] + natural[1] - minimum[1];
    const int missing = std::clamp(natural[0] + natural[1] + columnGap + 2 * leftMargin - width, 0, spare);
    if (missing > 0)
        for (std::size_t column = 0; column < natural.size(); ++column)
            natural[column] -= (natural[column] - minimum[column]) * missing / spare;
    return natural;
}

CViewLayout::Arrangement CDoubleColumnLayout::Arrange(int width) const
{
    Arrangement arrangement;
    const std::array<int, 2> widths = ColumnWidths(width);
    const int lefts[] = {leftMargin, leftMargin + widths[0] + columnGap};
    int nextTops[] = {topMargin, topMargin};
    for (std::size_t index = 0; index < Size(); ++index)
    {
        const ControlLayout& layout = Control(index).GetLayout();
        if (layout.newRow)
            std::ranges::fill(nextTops, std::max(nextTops[0], nextTops[1]));
        const int column = layout.column != 0 ? 1 : 0;
        const QSize size = SizeWithin(index, widths[column]);
        arrangement.Add({QPoint(lefts[column], nextTops[column]), size});
        nextTops[column] += size.height() + spacing;
    }
    return arrangement;
}

void CDoubleColumnLayout::setGeometry(const QRect& area)
{
    CViewLayout::setGeometry(area);
    if (!m_divider)
        return;
    const int x = leftMargin + ColumnWidths(area.width())[0] + columnGap / 2;
    m_divider->setGeometry(area.x() + x, area.y() + topMargin, m_divider->sizeHint().width(),
                           Arrange(area.width()).bottom - topMargin);
}

CViewLayout::Arrangement CDummyLayout::Arrange(int) const
{
    Arrangement arrangement;
    for (std::size_t index = 0; index < Size(); ++index)
        arrangement.Add({Control(index).GetLayout().position, SizeWithin(index, NaturalWidth(index))});
    return arrangement;
}

CViewLayout* CreateViewLayout(std::string_view name, bool verticalDivider, QWidget* view)
{
    if (name == "SingleColumnLayout")
        return new CSingleColumnLayout(view);
    if (name == "DoubleColumnLayout")
        return new CDoubleColumnLayout(view, verticalDivider);
    return new CDummyLayout(view);
}
