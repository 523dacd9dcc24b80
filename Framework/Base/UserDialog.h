#pragma once

#include "Infrastructure/FdtEnumerations.h"

#include <string>

class IContainerServices;

// Messages and questions that the frame shows to its user. Both return when the user has answered.
class CUserDialog
{
public:
    struct Question
    {
        Fdt::MessageType type = Fdt::MessageType::Question;
        std::string title;
        std::string text;
        Fdt::Buttons buttons = Fdt::Buttons::YesNo;
        Fdt::Button defaultButton = Fdt::Button::No;
    };

    explicit CUserDialog(IContainerServices& frame) : m_frame(frame) {}

    void ShowMessage(Fdt::MessageType type, const std::string& title, const std::string& text) const;
    // Button::None when nobody could be asked, which is logged: it is never a yes.
    Fdt::Button Ask(const Question& question) const;

private:
    std::string Show(const Question& question) const;

    IContainerServices& m_frame;
};
