#include "UiFramework/Controls/Heading.h"

#include <QPainter>

CHeading::CHeading(QWidget* parent) : QLabel(parent)
{
    QFont bold;
    bold.setBold(true);
    setFont(bold);
    setTextFormat(Qt::PlainText);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
}

void CHeading::paintEvent(QPaintEvent* event)
{
    QLabel::paintEvent(event);
    QPainter painter(this);
    const int start = text().isEmpty() ? 0 : sizeHint().width() + 8;
    painter.fillRect(start, contentsRect().center().y(), width() - start, 1, palette().color(QPalette::Mid));
}
