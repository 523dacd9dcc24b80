#pragma once

#include <QIcon>
#include <QWidget>

// A line of text with an icon before it. Where there is no room for all of it the text ends in dots, and the tool tip
// has the whole.
class CTextLine : public QWidget
{
    Q_OBJECT

public:
    explicit CTextLine(QWidget* parent = nullptr);

    void SetText(const QString& text);
    void SetIcon(const QIcon& icon);
    // In place of the text itself.
    void SetToolTip(const QString& toolTip);

    const QString& Text() const { return m_text; }
    const QIcon& Icon() const { return m_icon; }

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

protected:
    void paintEvent(QPaintEvent* event) override;
    void changeEvent(QEvent* event) override;

private:
    int IconWidth() const;
    void Refresh();

    QString m_text;
    QString m_toolTip;
    QIcon m_icon;
};
