#pragma once

#include <QAbstractButton>
#include <optional>
#include <string>

// A lamp with its text: a filled disc when lit, an empty ring when dark, a broken ring when nobody knows. It is a
// button that cannot be pressed, so that a screen reader tells whether it is on.
class CLed : public QAbstractButton
{
public:
    explicit CLed(QWidget* parent);

    // "failure" and the like give the colour, and a sign for those who do not see it.
    void SetStatus(const std::string& status);
    void SetLit(std::optional<bool> lit);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    void paintEvent(QPaintEvent* event) override;
    void nextCheckState() override {}

private:
    std::string m_status;
    std::optional<bool> m_lit;
};
