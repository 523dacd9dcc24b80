#include "UiFramework/Controls/Display/Led.h"

#include <QPainter>
#include <algorithm>
#include <array>

namespace
{
constexpr int lampSize = 18;
constexpr int textStart = 25;
constexpr int lineHeight = 20;

struct Status
{
    std::string_view name;
    const char* colour;
    const char* sign; // the letters that plant engineers know
    const char* signColour;
};
constexpr Status normalStatus{"normal", "#1fa64a", "", "white"};
constexpr auto statuses = std::to_array<Status>({{"warning", "#f5c400", "!", "black"},
                                                 {"error", "#d62728", "!", "white"},
                                                 {"maintenance_required", "#1f6fd6", "M", "white"},
                                                 {"out_of_specification", "#f5c400", "S", "black"},
                                                 {"function_check", "#f08000", "C", "black"},
                                                 {"failure", "#d62728", "F", "white"}});

const Status& FindStatus(const std::string& name)
{
    const auto found = std::ranges::find(statuses, name, &Status::name);
    return found == statuses.end() ? normalStatus : *found;
}
}

CLed::CLed(QWidget* parent) : QAbstractButton(parent)
{
    setCheckable(true);
    setFocusPolicy(Qt::NoFocus);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

void CLed::SetStatus(const std::string& status)
{
    m_status = status;
    update();
}

void CLed::SetLit(std::optional<bool> lit)
{
    m_lit = lit;
    setChecked(lit.value_or(false));
    update();
}

QSize CLed::sizeHint() const
{
    return {textStart + fontMetrics().horizontalAdvance(text()) + 2, std::max(lineHeight, fontMetrics().height())};
}

void CLed::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const QColor textColour = palette().color(QPalette::WindowText);
    const QRectF lamp(1, (height() - lampSize) / 2.0 + 1, lampSize - 2, lampSize - 2);
    const bool isKnown = isEnabled() && m_lit;
    const bool isLit = isKnown && *m_lit;

    QColor ring = textColour;
    ring.setAlphaF(0.6F);
    painter.setPen(QPen(ring, 1.5, isKnown ? Qt::SolidLine : Qt::DotLine));
    const Status& status = FindStatus(m_status);
    if (isLit)
        painter.setBrush(QColor(QLatin1String(status.colour)));
    painter.drawEllipse(lamp);
    if (isLit)
    {
        QFont small = font();
        small.setBold(true);
        small.setPixelSize(12);
        painter.setFont(small);
        painter.setPen(QColor(QLatin1String(status.signColour)));
        painter.drawText(lamp, Qt::AlignCenter, QLatin1String(status.sign));
        painter.setFont(font());
    }
    painter.setPen(textColour);
    painter.drawText(rect().adjusted(textStart, 0, 0, 0), Qt::AlignLeft | Qt::AlignVCenter | Qt::TextSingleLine,
                     text());
}
