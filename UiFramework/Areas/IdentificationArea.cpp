/*
 * Builds the header as a row of device picture, three text lines, an optional embedded view and
 * the company logo. The height of the lines is measured once, at construction, and limits both
 * pictures. Most setters just hand their value to a line or a picture. The embedded view is
 * different: the wish to show it is stored, and each resize or layout request weighs anew whether
 * there is room.
 */
#include "UiFramework/Areas/IdentificationArea.h"

#include "UiFramework/Areas/TextLine.h"
#include "UiFramework/Basics/IUIController.h"

#include <QAbstractButton>
#include <QDesktopServices>
#include <QEvent>
#include <QHBoxLayout>
#include <QPainter>
#include <QStyleOptionFocusRect>
#include <QUrl>
#include <QVBoxLayout>

// A picture no taller than the header's lines. With a link to a web page it can be clicked.
class CIdentificationArea::CPicture : public QAbstractButton
{
public:
    CPicture(int height, const IUIController& controller, QWidget* parent) : QAbstractButton(parent), m_height(height)
    {
        // Brings focus policy and cursor in line with the empty link from the start.
        SetLink({});
        hide();
        connect(this, &QAbstractButton::clicked, this, [this, &controller] {
            // Asked at the click, not when the link is set, so the controller's present answer
            // counts.
            if (!m_link.isEmpty() && controller.IsPrivateDialogEnabled())
                QDesktopServices::openUrl(m_link);
        });
    }

    void Load(const std::string& file)
    {
        // The window is filled anew again and again, and Qt would keep each copy that was drawn.
        if (file == m_file)
            return;
        // Files are told apart by name alone: new contents under the same name are not read.
        m_file = file;
        const QIcon picture(QString::fromStdString(file));
        // Up to four times as wide as high. With a height of 60 the room is 240 by 60, and a
        // picture reported as 300 by 120 is scaled to 150 by 60.
        const QSize room(m_height * 4, m_height);
        QSize size = picture.actualSize(room);
        // On a sharp screen it comes with more pixels than were asked for.
        if (size.height() > m_height)
            size.scale(room, Qt::KeepAspectRatio);
        setIcon(picture);
        setIconSize(size);
        // No picture gives an empty size; the hidden widget then takes no room in the row.
        setVisible(!size.isEmpty());
        updateGeometry();
    }

    void SetLink(const std::string& address)
    {
        const QUrl url(QString::fromStdString(address));
        // The address comes from the core's data; nothing else than a web page is ever opened.
        const bool isWebPage = url.isValid() && (url.scheme() == "http" || url.scheme() == "https");
        // Any other scheme, such as file or ftp, leaves an empty link, which also removes focus,
        // hand cursor and tool tip below.
        m_link = isWebPage ? url : QUrl();
        const QString link = m_link.toString();
        // A tool tip would render text that looks like markup, hence the escaping. The accessible
        // name is not rendered, so it takes the link unchanged.
        setToolTip(link.toHtmlEscaped());
        setAccessibleName(link);
        setFocusPolicy(link.isEmpty() ? Qt::NoFocus : Qt::StrongFocus);
        setCursor(link.isEmpty() ? Qt::ArrowCursor : Qt::PointingHandCursor);
    }

    QSize sizeHint() const override { return iconSize(); }
    // The same as the hint, so a narrow window takes width from the texts before it squeezes a
    // picture.
    QSize minimumSizeHint() const override { return iconSize(); }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter painter(this);
        // Logos are made for white paper; a dark one would vanish in a dark theme.
        if (palette().color(QPalette::Base).lightness() < 128)
        {
            painter.setRenderHint(QPainter::Antialiasing);
            painter.setPen(Qt::NoPen);
            painter.setBrush(Qt::white);
            painter.drawRoundedRect(rect(), 4, 4);
        }
        icon().paint(&painter, rect());
        if (!hasFocus())
            return;
        // The base class paints nothing, so the keyboard focus has to be drawn here.
        QStyleOptionFocusRect focus;
        focus.initFrom(this);
        style()->drawPrimitive(QStyle::PE_FrameFocusRect, &focus, &painter, this);
    }

private:
    int m_height;
    std::string m_file;
    QUrl m_link;
};

CIdentificationArea::CIdentificationArea(IUIController& controller, QWidget* parent)
    : QWidget(parent), m_layout(new QHBoxLayout(this))
{
    setBackgroundRole(QPalette::Base);
    setForegroundRole(QPalette::Text);
    setAutoFillBackground(true);

    auto* const lines = new QVBoxLayout;
    lines->setSpacing(2);
    int height = 0;
    for (CTextLine*& line : m_lines)
    {
        line = new CTextLine(this);
        lines->addWidget(line);
        // Three lines with a hint of 16 and a spacing of 2 give 3 * 18 = 54. The pictures are
        // created after this loop because they need the sum.
        height += line->sizeHint().height() + lines->spacing();
    }
    QFont bold = font();
    bold.setBold(true);
    m_lines[0]->setFont(bold);

    m_devicePicture = new CPicture(height, controller, this);
    m_companyLogo = new CPicture(height, controller, this);

    m_layout->setContentsMargins(8, 6, 8, 6);
    m_layout->setSpacing(12);
    m_layout->addWidget(m_devicePicture);
    m_layout->addLayout(lines, 1);
    m_layout->addWidget(m_companyLogo);
}

void CIdentificationArea::SetLine1Text(const std::string& text)
{
    m_lines[0]->SetText(QString::fromStdString(text));
}

void CIdentificationArea::SetLine2Text(const std::string& text)
{
    m_lines[1]->SetText(QString::fromStdString(text));
}

void CIdentificationArea::SetLine3Text(const std::string& text)
{
    m_lines[2]->SetText(QString::fromStdString(text));
}

void CIdentificationArea::SetDevicePicture(const std::string& file)
{
    m_devicePicture->Load(file);
}

void CIdentificationArea::SetCompanyLogo(const std::string& file)
{
    m_companyLogo->Load(file);
}

void CIdentificationArea::SetCompanyHomePage(const std::string& address)
{
    m_companyLogo->SetLink(address);
}

void CIdentificationArea::SetDevicePictureLink(const std::string& address)
{
    m_devicePicture->SetLink(address);
}

void CIdentificationArea::SetEmbeddedView(INotifiedWidget* view)
{
    // Without this, passing the present view again would delete it and then go on using it.
    if (view == m_embeddedView)
        return;
    delete m_embeddedView;
    m_embeddedView = view;
    if (view)
    {
        // Ignoring its height hint keeps the view from making the header taller; it gets the
        // height that the rest needs.
        view->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Ignored);
        // The layout makes the view a child of this widget, which thereby owns it.
        m_layout->insertWidget(m_layout->indexOf(m_companyLogo), view);
    }
    // A new view is wanted at once; null converts to false.
    ShowEmbeddedView(view);
}

void CIdentificationArea::ShowEmbeddedView(bool show)
{
    m_wantsEmbeddedView = show;
    PlaceEmbeddedView();
}

void CIdentificationArea::PlaceEmbeddedView()
{
    if (!m_embeddedView)
        return;
    // The layout's hint leaves out hidden widgets, so a hidden view is added by hand. If the rest
    // needs 400, the spacing is 12 and the view 200, both cases come to 612. Were they to differ,
    // the view could flip between shown and hidden, since each change brings another layout
    // request.
    int needed = m_layout->sizeHint().width();
    if (m_embeddedView->isHidden())
        needed += m_layout->spacing() + m_embeddedView->sizeHint().expandedTo(m_embeddedView->minimumSize()).width();
    m_embeddedView->setVisible(m_wantsEmbeddedView && needed <= width());
}

bool CIdentificationArea::event(QEvent* event)
{
    const bool handled = QWidget::event(event);
    // New texts and pictures change the layout's hint and arrive as a layout request, so their
    // setters need not call this themselves.
    if (event->type() == QEvent::Resize || event->type() == QEvent::LayoutRequest)
        PlaceEmbeddedView();
    return handled;
}
