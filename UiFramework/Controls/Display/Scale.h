#pragma once

#include <QWidget>
#include <optional>

// A bar between two limits with labelled ticks at round numbers.
class CScale : public QWidget
{
public:
    CScale(Qt::Orientation orientation, int length, QWidget* parent);

    // Whether there is a bar between these limits.
    static bool CanShow(double minimum, double maximum);

    void SetRange(double minimum, double maximum);
    // Without a value there is no bar. A value beyond a limit ends there in an arrow.
    void SetValue(std::optional<double> value);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    bool IsVertical() const { return m_orientation == Qt::Vertical; }
    // Room for what stands out at the ends.
    int Margin() const;
    double TickStep() const;
    // From the lower limit, in pixels.
    double Distance(double value) const;
    QRectF BarArea(double from, double to) const;
    void DrawTicks(QPainter& painter) const;
    // Gives back where its number is, which is left out when that place is taken.
    QRectF DrawTick(QPainter& painter, double value, std::initializer_list<QRectF> taken) const;
    void DrawOverflow(QPainter& painter) const;

    Qt::Orientation m_orientation;
    int m_length;
    double m_minimum = 0;
    double m_maximum = 100;
    std::optional<double> m_value;
};
