#pragma once

#include <QLabel>

// A bold line of text, followed by a thin line to the end of its column.
class CHeading : public QLabel
{
public:
    explicit CHeading(QWidget* parent);

    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    void paintEvent(QPaintEvent* event) override;
};
