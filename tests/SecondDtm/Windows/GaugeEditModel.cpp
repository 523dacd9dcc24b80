/*
 * Fits the general edit model to the gauge with a service view, a dial, a check for locations and
 * pictures drawn in code. SetFunctionCall has to come before Start, which uses what it has noted
 * to decide whether the service view is opened at once. CreateControl and CreateValidator give
 * nullptr for whatever is not the gauge's own.
 */
#include "tests/SecondDtm/Windows/GaugeEditModel.h"

#include "Platform/Text/Text.h"
#include "UiFramework/Areas/INavigationArea.h"
#include "UiFramework/Basics/TextProvider.h"
#include "UiFramework/Basics/XmlHelpers.h"
#include "UiFramework/Icons/Icons.h"
#include "tests/SecondDtm/GaugeDTM.h"
#include "tests/SecondDtm/Windows/GaugeDial.h"

#include <QMenu>
#include <QPainter>
#include <algorithm>

namespace
{
// A building and a room, with a hyphen between them.
class CLocationValidator final : public IValidator
{
public:
    // Keeps only a reference, so the texts have to outlive the validator.
    explicit CLocationValidator(const ITextResource& texts) : m_texts(texts) {}

    std::string Validate(std::string_view text) const override
    {
        const std::size_t hyphen = text.find('-');
        // "H3-12" passes, "-12" has no building. The test for npos must come first: npos + 1 is 0,
        // so a bare "12" would otherwise be parsed whole and pass. The first hyphen parts the two,
        // so of "H-3-12" the rest to be parsed is "3-12".
        const bool isLocation = hyphen != text.npos && hyphen > 0 && Text::ParseUInt32(text.substr(hyphen + 1));
        return isLocation ? std::string() : m_texts.GetText("location_Help");
    }
    // A location is text, so there is nothing to object to in a number.
    std::string ValidateNumber(std::uint32_t) const override { return {}; }

private:
    const ITextResource& m_texts;
};

QImage DrawGauge(int size)
{
    QImage image(size, size, QImage::Format_ARGB32);
    // A new QImage has undefined contents, so it is filled before anything is painted on it.
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    // Scales with the picture: 8 pixels at a size of 96. The circle is set in by one line width,
    // so its border is not cut off.
    const double line = size / 12.0;
    painter.setPen(QPen(QColor("#2980b9"), line));
    painter.setBrush(Qt::white);
    painter.drawEllipse(QRectF(line, line, size - 2 * line, size - 2 * line));
    painter.drawLine(QPointF(size / 2.0, size / 2.0), QPointF(size * 0.7, size * 0.3));
    return image;
}
}

void CGaugeEditModel::SetFunctionCall(const std::string& functionCall)
{
    // Without the attribute the node is empty, and the model begins as usual.
    const Xml::Node function = Xml::Document::Parse(functionCall).Select("//FDTFunctionCall/@func:functionId");
    m_beginsWithService = function && function.Value() == std::to_string(Gauge::serviceFunction);
}

void CGaugeEditModel::Start()
{
    AddPicture("gauge.png", DrawGauge(96));
    INavigationArea& navigation = Controller().GetNavigationArea();
    navigation.AddStateIcon(static_cast<std::uint32_t>(ValueState::Refreshing), QPixmap::fromImage(DrawGauge(32)));
    navigation.ShowStatesOfViews();
    CEditModel::Start();
    // The menu's handlers use this model, so it has to live as long as the navigation area offers
    // them.
    navigation.OfferPopupMenu([this](QMenu& menu) {
        menu.addAction(QString::fromStdString(Texts().GetText("gauge_service")), [this] { ShowService(); });
    });
    // Comes after the base class has started, not before.
    if (m_beginsWithService)
        ShowService();
}

void CGaugeEditModel::ShowService()
{
    // The number comes as text from the DTM. If it is no number, nothing is shown. The view is not
    // in the navigation, so the popup menu and the function call lead to it.
    if (const auto view = Text::ParseUInt32(Core().GetItem("ServiceView")))
        Controller().ShowView(*view);
}

CFdtControlBase* CGaugeEditModel::CreateControl(const ControlLayout& layout, IUIController& controller,
                                                QWidget* view) const
{
    // The name is the one that measurementMenu gives its own control.
    return layout.element.Name() == "GaugeDial" ? new CGaugeDial(layout, controller, view) : nullptr;
}

std::unique_ptr<IValidator> CGaugeEditModel::CreateValidator(const Xml::Node& validator,
                                                             const ITextResource& texts) const
{
    // DescribeLocation puts this type on the location's control data.
    if (validator.Attribute("type") != "gaugeLocation")
        return nullptr;
    return std::make_unique<CLocationValidator>(texts);
}
