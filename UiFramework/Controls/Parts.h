#pragma once

#include "Platform/Xml/Xml.h"

#include <QIcon>
#include <QLabel>
#include <string>
#include <string_view>

// Of one line of text that stands level with a field.
int GetLineHeight(const QWidget& widget);

// A plain text of a given width that takes as many lines as it needs.
class CWrappedText : public QLabel
{
public:
    CWrappedText(int width, QWidget* parent);

    // So that a single line stands level with a field beside it.
    void SetLineHeight(int height) { m_lineHeight = height; }
    // By how much it can be narrower than its given width without cutting a word.
    int GetSpareWidth() const;
    void Shorten(int by);

    bool hasHeightForWidth() const override { return false; }
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }

private:
    int m_givenWidth;
    int m_width;
    int m_lineHeight = 0;
};

// Shows an icon as sharp as the screen allows, and in the colours of the moment.
class CIconBox : public QWidget
{
public:
    explicit CIconBox(QWidget* parent);

    void SetIcon(const QIcon& icon);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QIcon m_icon;
};

// A text on a button or label, where an ampersand would otherwise mark a shortcut.
QString EscapeShortcuts(const std::string& text);
// Never taken for markup; a long text wraps.
void SetToolTipText(QWidget& widget, const std::string& text);
// A missing or unreadable attribute gives the default.
bool ReadFlag(const Xml::Node& element, std::string_view name, bool defaultValue);
