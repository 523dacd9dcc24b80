#pragma once

#include <QLayout>
#include <array>
#include <memory>
#include <string_view>
#include <vector>

class CFdtControlBase;
class QFrame;

// Places the parameter controls of a view, in the order in which they were added. Every control takes the size it asks
// for, or as little as it can do with where the view is narrow; one with an expanding size policy takes the width that
// its column has.
class CViewLayout : public QLayout
{
public:
    using QLayout::QLayout;

    void addItem(QLayoutItem* item) override { m_items.emplace_back(item); }
    int count() const override { return static_cast<int>(m_items.size()); }
    QLayoutItem* itemAt(int index) const override;
    QLayoutItem* takeAt(int index) override;

    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int width) const override { return Arrange(width).bottom + spacing; }
    // The height follows from the width alone.
    QSize minimumSize() const override { return {Arrange(0).right + leftMargin, 0}; }
    QSize sizeHint() const override;
    void setGeometry(const QRect& area) override;

protected:
    static constexpr int leftMargin = 24;
    static constexpr int topMargin = 20;
    static constexpr int spacing = 8;

    struct Arrangement
    {
        // One for each control.
        std::vector<QRect> places;
        int right = leftMargin;
        int bottom = spacing;

        void Add(const QRect& place);
    };

    // For a view of this width, which may be too narrow.
    virtual Arrangement Arrange(int width) const = 0;

    const CFdtControlBase& Control(std::size_t index) const;
    std::size_t Size() const { return m_items.size(); }
    // What the control takes of a column of this width.
    QSize SizeWithin(std::size_t index, int columnWidth) const;
    int NaturalWidth(std::size_t index) const { return m_items[index]->sizeHint().width(); }
    int MinimumWidth(std::size_t index) const { return m_items[index]->minimumSize().width(); }

private:
    std::vector<std::unique_ptr<QLayoutItem>> m_items;
};

// One control in each row; neighbours of one group stand side by side.
class CSingleColumnLayout final : public CViewLayout
{
public:
    using CViewLayout::CViewLayout;

protected:
    Arrangement Arrange(int width) const override;
};

// Two columns side by side, with or without a line between them.
class CDoubleColumnLayout final : public CViewLayout
{
public:
    CDoubleColumnLayout(QWidget* parent, bool verticalDivider);

    void setGeometry(const QRect& area) override;

protected:
    Arrangement Arrange(int width) const override;

private:
    // In a view of this width.
    std::array<int, 2> ColumnWidths(int width) const;

    QFrame* m_divider = nullptr;
};

// Leaves the controls where the layout description puts them.
class CDummyLayout final : public CViewLayout
{
public:
    using CViewLayout::CViewLayout;

protected:
    Arrangement Arrange(int width) const override;
};

// Gives the view the layout that its description names; an unknown name counts as "DummyLayout".
CViewLayout* CreateViewLayout(std::string_view name, bool verticalDivider, QWidget* view);
