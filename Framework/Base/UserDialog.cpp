/*
 * Builds the XML of a message from a Question, has the frame show it and reads the button out of
 * the XML that comes back. ShowMessage and Ask share Show, but only Ask catches what goes wrong.
 */
#include "Framework/Base/UserDialog.h"

#include "Framework/Context/IContainerServices.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Xml/FdtDocument.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"

std::string CUserDialog::Show(const Question& question) const
{
    const Xml::Node message = CreateFdtDocument("x-schema:FDTUserMessageSchema.xml")
                                  .AppendElement("FDTUserMessage")
                                  .SetAttribute("messageType", Fdt::MessageTypeToString(question.type))
                                  .SetAttribute("messageButtons", Fdt::ButtonsToString(question.buttons))
                                  .SetAttribute("messageDefault", Fdt::ButtonToString(question.defaultButton))
                                  .SetAttribute("title", question.title);
    // The text goes into a single TextLine element, whatever its length.
    message.AppendElement("TextLine").SetAttribute("fdt:string", question.text);
    const std::string xml = message.Owner().ToXmlWithDeclaration();
    GetXMLLoader().Validate("CUserDialog::ShowDialog", xml, XmlCheck::Schema);
    return m_frame.UserDialog(xml);
}

void CUserDialog::ShowMessage(Fdt::MessageType type, const std::string& title, const std::string& text) const
{
    // The values stand in the order of Question's fields; the reply is not looked at.
    Show({type, title, text, Fdt::Buttons::Ok, Fdt::Button::Ok});
}

// The try block spans the whole function, so a failed dialog, a reply that is no XML and one
// without resultMessage all end in Button::None.
Fdt::Button CUserDialog::Ask(const Question& question) const
try
{
    const Xml::Document reply = GetXMLLoader().LoadFromString(Show(question), XmlCheck::WellFormed);
    return Fdt::StringToButton(CXMLUtilities::GetNodeValue(reply, "//@resultMessage", Presence::Required));
}
catch (...)
{
    LogCurrentException();
    return Fdt::Button::None;
}
