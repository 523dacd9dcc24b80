#include "UiFramework/Controls/Display/Scale.h"

#include <QPainter>
#include <algorithm>
#include <cmath>

namespace
{
constexpr int barWidth = 12;
constexpr int tickLength = 4;

QString ToLabel(double value)
{
    return QString::number(value, 'g', 7);
}
}

CScale::CScale(Qt::Orientation orientation, int length, QWidget* parent)
    : QWidget(parent), m_orientation(orientation), m_length(length)
{
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

bool CScale::CanShow(double minimum, double maximum)
{
    return maximum > minimum && std::isfinite(maximum - minimum);
}

void CScale::SetRange(double minimum, double maximum)
{
    m_minimum = minimum;
    m_maximum = maximum;
    update();
}

void CScale::SetValue(std::optional<double> value)
{
    m_value = value;
    update();
}

int CScale::Margin() const
{
    return IsVertical() ? fontMetrics().height() / 2 + 1 : 1;
}

QSize CScale::sizeHint() const
{
    const int labels =
        IsVertical() ? fontMetrics().horizontalAdvance(QStringLiteral("-000000.0")) : fontMetrics().height();
    const int across = barWidth + tickLength + 3 + labels;
    return IsVertical() ? QSize(across, m_length) : QSize(m_length, across);
}

double CScale::TickStep() const
{
    const double room = IsVertical() ? fontMetrics().height() * 2.0 : fontMetrics().horizontalAdvance(u'0') * 7.0;
    const double least = (m_maximum - m_minimum) * room / (m_length - 2 * Margin());
    const double power = std::pow(10.0, std::floor(std::log10(least)));
    for (const double factor : {1.0, 2.0, 5.0})
        if (factor * power >= least)
            return factor * power;
    return 10 * power;
}

double CScale::Distance(double value) const
{
    const double share = (value - m_minimum) / (m_maximum - m_minimum);
    return std::clamp(share, 0.0, 1.0) * (m_length - 2 * Margin());
}

QRectF CScale::BarArea(double from, double to) const
{
    return IsVertical() ? QRectF(0.5, m_length - Margin() - to, barWidth, to - from)
                        : QRectF(Margin() + from, 0.5, to - from, barWidth);
}

void CScale::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const QColor line = palette().color(QPalette::WindowText);
    QColor frame = line;
    frame.setAlphaF(0.5F);

    if (m_value)
        painter.fillRect(BarArea(0, Distance(*m_value)), isEnabled() ? palette().color(QPalette::Highlight) : frame);
    painter.setPen(frame);
    painter.drawRect(BarArea(0, Distance(m_maximum)));
    painter.setPen(line);
    DrawTicks(painter);
    DrawOverflow(painter);
}

void CScale::DrawTicks(QPainter& painter) const
{
    // The limits always have their numbers; a round number between them has one where there is room.
    const QRectF first = DrawTick(painter, m_minimum, {});
    const QRectF last = DrawTick(painter, m_maximum, {});
    const double step = TickStep();
    const double firstTick = std::ceil(m_minimum / step);
    const int count = static_cast<int>(std::floor(m_maximum / step) - firstTick) + 1;
    for (int i = 0; i < count; ++i)
        DrawTick(painter, (firstTick + i) * step, {first, last});
}

QRectF CScale::DrawTick(QPainter& painter, double value, std::initializer_list<QRectF> taken) const
{
    constexpr int start = barWidth + 1;
    constexpr int textStart = start + tickLength + 2;
    constexpr int gap = 8;
    const QString label = ToLabel(value);
    const QSizeF size(fontMetrics().horizontalAdvance(label), fontMetrics().height());
    const double at = IsVertical() ? m_length - Margin() - Distance(value) : Margin() + Distance(value);
    const QPointF corner = IsVertical()
                               ? QPointF(textStart, at - size.height() / 2)
                               : QPointF(std::clamp(at - size.width() / 2, 0.0, m_length - size.width()), textStart);
    const QRectF area(corner, size);

    painter.drawLine(IsVertical() ? QLineF(start, at, start + tickLength, at)
                                  : QLineF(at, start, at, start + tickLength));
    const auto isTaken = [&area](const QRectF& other) { return area.adjusted(-gap, 0, gap, 0).intersects(other); };
    if (std::ranges::none_of(taken, isTaken))
        painter.drawText(area, Qt::AlignCenter | Qt::TextDontClip, label);
    return area;
}

void CScale::DrawOverflow(QPainter& painter) const
{
    if (!m_value || (*m_value >= m_minimum && *m_value <= m_maximum))
        return;
    const bool above = *m_value > m_maximum;
    const double tip = above ? Distance(m_maximum) - 2 : 2;
    const double end = above ? tip - 8 : tip + 8;
    const QRectF base = BarArea(end, end);
    painter.setPen(Qt::NoPen);
    painter.setBrush(palette().color(above ? QPalette::HighlightedText : QPalette::WindowText));
    painter.drawPolygon(
        QPolygonF({base.topLeft(), IsVertical() ? base.topRight() : base.bottomLeft(), BarArea(tip, tip).center()}));
}
