#include "UiFramework/Controls/Parts.h"

#include "UiFramework/Basics/ValueConversions.h"

#include <QPainter>
#include <algorithm>
#include <exception>

namespace
{
constexpr int iconSize = 16;
}

int GetLineHeight(const QWidget& widget)
{
    constexpr int frame = 8;
    return std::max(24, widget.fontMetrics().height() + frame);
}

CWrappedText::CWrappedText(int width, QWidget* parent) : QLabel(parent), m_givenWidth(width), m_width(width)
{
    setTextFormat(Qt::PlainText);
    setWordWrap(true);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

int CWrappedText::GetSpareWidth() const
{
    int widest = 0;
    for (const QString& word : text().split(QLatin1Char(' ')))
        widest = std::max(widest, fontMetrics().size(Qt::TextShowMnemonic, word).width() + 1);
    return std::max(0, m_givenWidth - widest);
}

void CWrappedText::Shorten(int by)
{
    m_width = m_givenWidth - by;
    updateGeometry();
}

QSize CWrappedText::sizeHint() const
{
    return {m_width, std::max(heightForWidth(m_width), m_lineHeight)};
}

CIconBox::CIconBox(QWidget* parent) : QWidget(parent)
{
    setFixedSize(iconSize, iconSize);
}

void CIconBox::SetIcon(const QIcon& icon)
{
    m_icon = icon;
    update();
}

void CIconBox::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    m_icon.paint(&painter, rect());
}

QString EscapeShortcuts(const std::string& text)
{
    return QString::fromStdString(text).replace(QLatin1Char('&'), QLatin1String("&&"));
}

void SetToolTipText(QWidget& widget, const std::string& text)
{
    widget.setToolTip(text.empty() ? QString()
                                   : QStringLiteral("<p>%1</p>").arg(QString::fromStdString(text).toHtmlEscaped()));
}

bool ReadFlag(const Xml::Node& element, std::string_view name, bool defaultValue)
{
    const auto text = element.Attribute(name);
    if (!text)
        return defaultValue;
    try
    {
        return TextToBool(*text);
    }
    catch (const std::exception&)
    {
        return defaultValue;
    }
}
