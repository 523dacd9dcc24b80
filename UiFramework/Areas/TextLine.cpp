/*
 * Draws an icon and one line of text, shortened to the room there is. The setters store their part
 * and call Refresh, which renews the tool tip, the layout and the picture; sizeHint and paintEvent
 * share the same gaps and must change together.
 */
#include "UiFramework/Areas/TextLine.h"

#include <QEvent>
#include <QPainter>
#include <QStyle>
#include <QtMath>
#include <algorithm>

namespace
{
constexpr int Gap = 4;
}

CTextLine::CTextLine(QWidget* parent) : QWidget(parent)
{
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Preferred);
}

void CTextLine::SetText(const QString& text)
{
    // Line breaks and runs of blanks become single spaces, as there is only one line.
    m_text = text.simplified();
    Refresh();
}

void CTextLine::SetIcon(const QIcon& icon)
{
    m_icon = icon;
    Refresh();
}

void CTextLine::SetToolTip(const QString& toolTip)
{
    m_toolTip = toolTip;
    Refresh();
}

void CTextLine::Refresh()
{
    // Escaped, so that Qt does not take a "<" in the text for markup.
    setToolTip(m_toolTip.isEmpty() ? m_text.toHtmlEscaped() : m_toolTip.toHtmlEscaped());
    setAccessibleName(m_text.isEmpty() ? m_toolTip : m_text);
    updateGeometry();
    update();
}

int CTextLine::IconWidth() const
{
    return m_icon.isNull() ? 0 : style()->pixelMetric(QStyle::PM_SmallIconSize);
}

QSize CTextLine::sizeHint() const
{
    // Rounded up: a text that lacks a fraction of a pixel would end in dots.
    const int text = m_text.isEmpty() ? 0 : qCeil(QFontMetricsF(font()).horizontalAdvance(m_text)) + Gap;
    // With a 16 pixel icon and a text of 30.2 this is 16 + 4 + 31 + 4 = 55. Painting takes off 4
    // at the edges and 20 for icon and gap, which leaves the text its 31.
    return {IconWidth() + Gap + text, std::max(fontMetrics().height(), style()->pixelMetric(QStyle::PM_SmallIconSize))};
}

QSize CTextLine::minimumSizeHint() const
{
    // The text may shrink away entirely, the icon may not.
    return {IconWidth() + Gap, sizeHint().height()};
}

void CTextLine::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    QRect area = rect().adjusted(Gap / 2, 0, -Gap / 2, 0);
    const QIcon::Mode mode = isEnabled() ? QIcon::Normal : QIcon::Disabled;
    if (const int width = IconWidth())
    {
        // Positions are reckoned from left to right and mirrored by visualRect for right-to-left
        // layouts.
        m_icon.paint(&painter, QStyle::visualRect(layoutDirection(), rect(), {area.topLeft(), QSize(width, height())}),
                     Qt::AlignCenter, mode);
        area.setLeft(area.left() + width + Gap);
    }
    const QString shown = fontMetrics().elidedText(m_text, Qt::ElideRight, area.width());
    style()->drawItemText(&painter, QStyle::visualRect(layoutDirection(), rect(), area),
                          Qt::AlignLeading | Qt::AlignVCenter, palette(), isEnabled(), shown, foregroundRole());
}

void CTextLine::changeEvent(QEvent* event)
{
    if (event->type() == QEvent::FontChange || event->type() == QEvent::StyleChange)
        updateGeometry();
    QWidget::changeEvent(event);
}
