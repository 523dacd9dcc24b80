#include "UiFramework/Controls/Display/TextControls.h"

#include "UiFramework/Basics/XmlHelpers.h"
#include "UiFramework/Controls/Heading.h"
#include "UiFramework/Controls/Parts.h"

#include <QPainter>
#include <QVBoxLayout>
#include <algorithm>

namespace
{
constexpr int textWidth = 400;
constexpr int titleIndent = 10;

void Fill(QWidget& control, QWidget* content)
{
    auto* const layout = new QVBoxLayout(&control);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(content);
}
}

CFdtCaptionControl::CFdtCaptionControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : CFdtControlBase(layout, controller, view), m_heading(new CHeading(this))
{
    m_heading->setText(QString::fromStdString(layout.label));
    // Nearer to what it heads than to what goes before.
    m_heading->setContentsMargins(0, 8, 0, 0);
    setMinimumSize(layout.width, layout.height);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    Fill(*this, m_heading);
}

void CFdtCaptionControl::SetFromControlData(const Xml::Node& controlData)
{
    if (const auto label = controlData.Attribute("label"))
        m_heading->setText(QString::fromStdString(*label));
}

CFdtStaticTextControl::CFdtStaticTextControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : CFdtControlBase(layout, controller, view),
      m_text(new CWrappedText(layout.width > 0 ? layout.width : textWidth, this))
{
    // The device's menus write the text under a name of its own.
    m_text->setText(QString::fromStdString(SelectNodeValue(layout.element, "./@staticText", layout.label)));
    setMinimumHeight(layout.height);
    Fill(*this, m_text);
}

void CFdtStaticTextControl::SetFromControlData(const Xml::Node& controlData)
{
    if (const auto label = controlData.Attribute("label"))
        m_text->setText(QString::fromStdString(*label));
}

CFdtStaticControl::CFdtStaticControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : CFdtControlBase(layout, controller, view), m_title(QString::fromStdString(layout.label))
{
    QFont bold;
    bold.setBold(true);
    setFont(bold);
    setAccessibleName(m_title);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
}

QSize CFdtStaticControl::sizeHint() const
{
    return {std::max(textWidth, fontMetrics().horizontalAdvance(m_title) + 2 * titleIndent),
            std::max(20, fontMetrics().height() + 4)};
}

void CFdtStaticControl::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    QLinearGradient band(0, 0, width(), 0);
    band.setColorAt(0, QColor(32, 151, 64));
    band.setColorAt(1, QColor(140, 200, 90));
    painter.fillRect(rect(), band);
    painter.setPen(Qt::white);
    painter.drawText(rect().adjusted(titleIndent, 0, -titleIndent, 0), Qt::AlignLeft | Qt::AlignVCenter, m_title);
}
