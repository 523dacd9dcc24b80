#pragma once

#include <QKeyEvent>
#include <QPushButton>

// A push button that Return presses as well as Space. It acts on the press of the key, so that a Return that has just
// closed a question does not press it too.
class CButton : public QPushButton
{
public:
    using QPushButton::QPushButton;

protected:
    void keyPressEvent(QKeyEvent* event) override
    {
        if (event->key() != Qt::Key_Return && event->key() != Qt::Key_Enter)
            return QPushButton::keyPressEvent(event);
        if (!event->isAutoRepeat())
            click();
    }
};
