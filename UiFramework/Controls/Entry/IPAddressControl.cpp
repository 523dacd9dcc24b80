/*
 * Accepts an IPv4 address while it is being typed, checks it when it is complete and sends it on
 * in one normal form. Typing may leave parts empty, but the check and the event both go through
 * `ToAddress`, which wants all four.
 */
#include "UiFramework/Controls/Entry/IPAddressControl.h"

#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"

#include <QStringList>
#include <algorithm>

namespace
{
constexpr qsizetype partCount = 4;

bool IsPart(const QString& text)
{
    bool isNumber = false;
    // An empty text fails at `isNumber`, so `front()` is reached only when there is a character.
    // The digit test refuses "+5", which `toUInt` would take.
    return text.toUInt(&isNumber) <= 255 && isNumber && text.size() <= 3 && text.front().isDigit();
}

// Without the zeros that may stand before a number; empty when the text is no address.
QString ToAddress(const QString& text)
{
    QStringList parts = text.split(QLatin1Char('.'));
    if (parts.size() != partCount || !std::ranges::all_of(parts, IsPart))
        return {};
    for (QString& part : parts)
        part = QString::number(part.toUInt());
    return parts.join(QLatin1Char('.'));
}
}

bool CFdtIPAddressControl::AcceptTyping(QString& text) const
{
    const QStringList parts = text.split(QLatin1Char('.'));
    // Empty parts let "192." and "10..1" stand on the way to an address.
    return parts.size() <= partCount &&
           std::ranges::all_of(parts, [](const QString& part) { return part.isEmpty() || IsPart(part); });
}

CFdtEntryControl::Input CFdtIPAddressControl::ToInput(const std::string& value) const
{
    const QString address = ToAddress(QString::fromStdString(value));
    return address.isEmpty() ? std::nullopt : std::optional(address.toStdString());
}

std::string CFdtIPAddressControl::CheckInput() const
{
    if (!ToAddress(QString::fromStdString(GetText())).isEmpty())
        return {};
    return Controller().GetTextProvider().GetText("VALIDATION_ERROR_NOTMATCH_EDITFORMAT");
}

std::unique_ptr<CValueSetEvent> CFdtIPAddressControl::MakeEvent(EventSource source) const
{
    return std::make_unique<CTextDataSetEvent>(std::move(source),
                                               ToAddress(QString::fromStdString(GetText())).toStdString(), true);
}
