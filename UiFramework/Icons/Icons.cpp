/*
 * Supplies the icons and pictures of the windows. An icon is looked up by key in a fixed table and
 * drawn from an SVG resource by its own engine each time it is painted, with the colours of the
 * palette at that moment. Value states are mapped to such keys. Larger pictures come from numbered
 * resources, or by path, where those added at run time are asked before the files in the module's
 * folder.
 */
#include "UiFramework/Icons/Icons.h"

#include "Platform/System/Files.h"

#include <QBitmap>
#include <QFile>
#include <QGuiApplication>
#include <QIconEngine>
#include <QPainter>
#include <QPalette>
#include <QSvgRenderer>
#include <array>
#include <map>

namespace
{
constexpr const char* Green = "#27ae60";
constexpr const char* Blue = "#2980b9";
constexpr const char* Orange = "#e66c00";

struct Picture
{
    IconKey key;
    const char* file;
    const char* colour = nullptr; // none: that of the text around it
};

// The position of an entry is its key, as `GetIcon` indexes the array directly. Several keys may
// share a file and differ only in colour, as `Connected` and `Connecting` do.
constexpr std::array Pictures{
    Picture{IconKey::ValueCurrent, "value-current", Green},
    Picture{IconKey::ValueRefreshing, "view-refresh", Blue},
    Picture{IconKey::ValueOfDataSet, "server-database"},
    Picture{IconKey::ValueModified, "document-edit", Orange},
    Picture{IconKey::ValueInvalid, "data-error"},
    Picture{IconKey::ValueNotAvailable, "edit-none"},
    Picture{IconKey::Connected, "network-connect", Green},
    Picture{IconKey::Disconnected, "network-disconnect"},
    Picture{IconKey::Connecting, "network-connect", Orange},
    Picture{IconKey::Disconnecting, "network-disconnect", Orange},
    Picture{IconKey::StandBy, "media-playback-pause"},
    Picture{IconKey::Disturbed, "data-warning"},
    Picture{IconKey::Communicating, "view-refresh", Blue},
    Picture{IconKey::CommunicatingAgain, "view-refresh"},
    Picture{IconKey::DataSet, "server-database"},
    Picture{IconKey::Device, "temperature-normal"},
    Picture{IconKey::DeviceAndDataSet, "document-swap"},
    Picture{IconKey::Locked, "object-locked"},
    Picture{IconKey::DirectMode, "document-send"},
    Picture{IconKey::DataSetDiffers, "document-unequal"},
    Picture{IconKey::DiagnosisOff, "diagnosis-off"},
    Picture{IconKey::DiagnosisFailure, "diagnosis-failure"},
    Picture{IconKey::DiagnosisFunctionalCheck, "diagnosis-functional-check"},
    Picture{IconKey::DiagnosisOffSpecification, "diagnosis-off-specification"},
    Picture{IconKey::DiagnosisMaintenanceRequired, "diagnosis-maintenance"},
    Picture{IconKey::DiagnosisOk, "diagnosis-ok"},
    Picture{IconKey::NavigationTree, "view-sidetree"},
    Picture{IconKey::Help, "help"},
    Picture{IconKey::Print, "document-print"},
};

// Breaks the build when an entry is missing or out of place, for instance when `Locked` and
// `DirectMode` change places. The count is measured by `Print`, so that has to remain the last
// key.
static_assert([] {
    for (std::size_t i = 0; i < Pictures.size(); ++i)
        if (Pictures[i].key != static_cast<IconKey>(i))
            return false;
    return Pictures.size() == static_cast<std::size_t>(IconKey::Print) + 1;
}());

// Draws a picture anew for each size and palette.
class CPictureEngine : public QIconEngine
{
public:
    explicit CPictureEngine(const Picture& picture) : m_picture(picture) {}

    QIconEngine* clone() const override { return new CPictureEngine(*this); }
    bool isNull() override { return false; }

    void paint(QPainter* painter, const QRect& area, QIcon::Mode mode, QIcon::State) override
    {
        QFile file(QStringLiteral(":/icons/%1.svg").arg(QLatin1String(m_picture.file)));
        // Without the resource nothing is drawn, and the icon is merely blank.
        if (!file.open(QIODevice::ReadOnly))
            return;
        // The colour in which the theme's pictures are drawn.
        QSvgRenderer renderer(file.readAll().replace("#232629", Colour().name().toLatin1()));
        renderer.setAspectRatioMode(Qt::KeepAspectRatio);
        // Opacity, pen and brush set below would otherwise stay on a painter that belongs to the
        // caller.
        painter->save();
        if (mode == QIcon::Disabled)
            painter->setOpacity(0.4);
        // The colour has a meaning, and would not be seen on that of the selection.
        if (mode == QIcon::Selected)
        {
            painter->setRenderHint(QPainter::Antialiasing);
            painter->setPen(Qt::NoPen);
            painter->setBrush(QGuiApplication::palette().color(QPalette::Base));
            painter->drawRoundedRect(area, 3, 3);
        }
        renderer.render(painter, area);
        painter->restore();
    }

    QPixmap pixmap(const QSize& size, QIcon::Mode mode, QIcon::State state) override
    {
        QPixmap pixmap(size);
        // A new pixmap has undefined content, which would show around the picture.
        pixmap.fill(Qt::transparent);
        QPainter painter(&pixmap);
        paint(&painter, QRect(QPoint(), size), mode, state);
        return pixmap;
    }

private:
    QColor Colour() const
    {
        const QColor text = QGuiApplication::palette().color(QPalette::WindowText);
        if (!m_picture.colour)
            return text;
        const QColor colour(QLatin1String(m_picture.colour));
        // Light text means a dark background, where the fixed colours would be too dim. A factor
        // of 130 raises the brightest channel of the blue from 185 to about 240; the orange, at
        // 230, reaches the limit of 255 and gets paler instead.
        const bool onDark = text.lightness() > 128;
        return onDark ? colour.lighter(130) : colour;
    }

    // Points into the static table, which outlives the engines, so a clone can share it.
    const Picture& m_picture;
};
}

// A static library's resources are there only once somebody has asked for them, which works in no namespace.
static void LoadResources()
{
    static const bool loaded = [] {
        Q_INIT_RESOURCE(Icons);
        return true;
    }();
    static_cast<void>(loaded);
}

QIcon GetIcon(IconKey key)
{
    LoadResources();
    // The `QIcon` takes ownership of the engine.
    return QIcon(new CPictureEngine(Pictures[static_cast<std::size_t>(key)]));
}

QIcon GetStateIcon(ValueState state)
{
    // There is no default, so a compiler can warn when a new state is not handled. `Normal` leaves
    // the switch for the icon below.
    switch (state)
    {
    case ValueState::Refreshing:
        return GetIcon(IconKey::ValueRefreshing);
    case ValueState::DataSetValue:
        return GetIcon(IconKey::ValueOfDataSet);
    case ValueState::Modified:
        return GetIcon(IconKey::ValueModified);
    case ValueState::Invalid:
        return GetIcon(IconKey::ValueInvalid);
    case ValueState::Unavailable:
        return GetIcon(IconKey::ValueNotAvailable);
    case ValueState::Normal:
        break;
    }
    return GetIcon(IconKey::ValueCurrent);
}

// Of the thread of the windows. An image, unlike a pixmap, may outlive the application.
static std::map<std::string, QImage>& AddedPictures()
{
    static std::map<std::string, QImage> pictures;
    return pictures;
}

// An added picture is preferred to a file. A path that leads to neither gives a null pixmap, on
// which `AddPicture` relies.
QPixmap LoadPicture(const std::string& path)
{
    if (path.empty())
        return {};
    if (const auto added = AddedPictures().find(path); added != AddedPictures().end())
        return QPixmap::fromImage(added->second);
    const System::Path file = System::ModuleFolder() / System::ToPath(path);
    QPixmap picture(QString::fromStdString(file.string()));
    // A picture without transparency gets it from its top left pixel: if that is white, every
    // pixel of exactly that white becomes transparent, also inside the motif. The test for null
    // comes first because an empty image has no such pixel.
    if (!picture.isNull() && !picture.hasAlphaChannel())
        picture.setMask(picture.createMaskFromColor(picture.toImage().pixelColor(0, 0)));
    return picture;
}

QPixmap LoadPicture(std::uint32_t resourceId)
{
    LoadResources();
    QFile file(QStringLiteral(":/pictures/%1.svg").arg(resourceId));
    if (!file.open(QIODevice::ReadOnly))
        return {};
    QSvgRenderer renderer(file.readAll());
    // The size is the one the SVG itself states; callers scale it if they need another.
    QPixmap picture(renderer.defaultSize());
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    renderer.render(&painter);
    return picture;
}

bool AddPicture(const std::string& path, const QImage& picture)
{
    // A path that already gives a picture is left alone and the result is false. `try_emplace`
    // also refuses a path that was added before with an empty image, which the first test does not
    // notice.
    return LoadPicture(path).isNull() && AddedPictures().try_emplace(path, picture).second;
}
