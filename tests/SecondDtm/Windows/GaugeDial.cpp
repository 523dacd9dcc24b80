/*
 * Paints a round gauge with a scale, red alarm ranges, a needle and the value as text. CGaugeDial
 * turns the attributes of its control data into a Reading and hands it to CGaugeFace, which keeps
 * it and paints from it alone. All positions on the scale go through one conversion from value to
 * angle, so needle and ranges agree.
 */
#include "tests/SecondDtm/Windows/GaugeDial.h"

#include "UiFramework/Basics/ValueConversions.h"
#include "UiFramework/Basics/XmlHelpers.h"

#include <QPainter>
#include <algorithm>

namespace
{
// From the lower left over the top to the lower right, as Qt counts them.
constexpr double firstAngle = 210;
// In degrees. Zero stands at 210, half of the scale at 90, the top, and the full scale at -30.
constexpr double wholeAngle = 240;
constexpr int scaleWidth = 12;
}

void CGaugeFace::Show(Reading reading)
{
    m_reading = std::move(reading);
    // Only asks for a repaint, so several readings in a row are painted once, with the last of
    // them.
    update();
}

void CGaugeFace::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    // The size follows from the width alone: 220 gives a circle of 140, from 10 down to 150, which
    // fits the height of 170.
    const QRectF circle(40, 10, width() - 80, width() - 80);
    // Values outside the scale stop at its ends. 4.5 of 16 gives 210 - 240 * 0.28125 = 142.5
    // degrees. It divides by the full scale, so it may only be called after the check for 0 below.
    const auto getAngle = [&](double value) {
        return firstAngle - wholeAngle * std::clamp(value / m_reading.fullScale, 0.0, 1.0);
    };
    const auto drawScale = [&](double from, double to, const QColor& colour) {
        painter.setPen(QPen(colour, scaleWidth, Qt::SolidLine, Qt::FlatCap));
        // Qt wants sixteenths of a degree and counts counterclockwise. The span is negative here,
        // -3840 for the whole scale, which draws clockwise.
        painter.drawArc(circle, static_cast<int>(getAngle(from) * 16),
                        static_cast<int>((getAngle(to) - getAngle(from)) * 16));
    };
    if (m_reading.fullScale <= 0)
        return;
    const QColor red(isEnabled() ? "#c0392b" : "#d9a39d");
    drawScale(0, m_reading.fullScale, palette().color(QPalette::Mid));
    // Drawn over the grey scale, so the order counts. A lower alarm of 0 gives an arc without
    // length.
    drawScale(0, m_reading.lowerAlarm, red);
    drawScale(m_reading.upperAlarm, m_reading.fullScale, red);

    painter.setPen(palette().color(QPalette::WindowText));
    const QRectF ends(0, circle.bottom() - 34, width(), 20);
    painter.drawText(ends.adjusted(20, 0, 0, 0), Qt::AlignLeft, QStringLiteral("0"));
    painter.drawText(ends.adjusted(0, 0, -8, 0), Qt::AlignRight, QString::number(m_reading.fullScale));
    if (!m_reading.value)
        return;
    QFont large = font();
    large.setBold(true);
    painter.setFont(large);
    painter.drawText(QRectF(0, circle.bottom() - 20, width(), 24), Qt::AlignHCenter,
                     QString::fromStdString(m_reading.text));
    // Begins as a horizontal line that ends inside the scale, 70 - 12 = 58 long at the usual size.
    // setAngle turns it about the centre and keeps that length.
    QLineF needle(circle.center(), circle.center() + QPointF(circle.width() / 2 - scaleWidth, 0));
    needle.setAngle(getAngle(*m_reading.value));
    painter.setPen(QPen(palette().color(QPalette::WindowText), 3, Qt::SolidLine, Qt::RoundCap));
    painter.drawLine(needle);
}

CGaugeDial::CGaugeDial(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : CFdtParameterControl(layout, controller, view, Kind::Display), m_face(new CGaugeFace(this))
{
    m_face->setFixedSize(m_face->sizeHint());
    SetField(m_face);
}

void CGaugeDial::ApplyValue(const Xml::Node& controlData)
{
    const auto read = [&](std::string_view path) { return ParseDouble(SelectNodeValue(controlData, path)); };
    // The scale without a value goes first: if reading the value below ends in an exception, the
    // old needle does not stay. Otherwise the second reading replaces this one before anything is
    // painted.
    m_face->Show({.fullScale = read("./@fullScale")});
    const std::string value = SelectNodeValue(controlData, "./@value");
    m_face->Show({.value = ParseDouble(value),
                  .text = value + ' ' + SelectNodeValue(controlData, "./@unit"),
                  .fullScale = read("./@fullScale"),
                  .lowerAlarm = read("./@lowerAlarm"),
                  .upperAlarm = read("./@upperAlarm")});
}
