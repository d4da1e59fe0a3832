/*
 * Finds the pictures of a skin by its name and provides the background of the rooms. The skin
 * table is expanded into rows; find() takes a row, looks up its one or two pictures and lets the
 * row's pattern choose picture and look for each of the eight slots. One shared object holds the
 * locale and starts loading the background as soon as it is initialized.
 */
#include "skins/SkinConst.h"

#include "runtime/http/PictureLoader.h"
#include "runtime/object/Object.h"
#include "runtime/object/Singletons.h"
#include "skins/Palette.h"
#include "skins/SkinPattern.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {
namespace {

struct SkinRow {
    QString name;
    const SkinPattern* pattern;
    QStringView picture;  // empty: named like the skin
    QStringView secondPicture;
};

/// In the order of the table.
const std::vector<SkinRow>& rows()
{
    // SkinConst.h expands the same table into functions, so each of them finds its row here and
    // can dereference the result of find().
    static const std::vector<SkinRow> all = {
#define AULIVO_SKIN(name, pattern, ...) {QStringLiteral(#name), &patterns::pattern, __VA_ARGS__},
#include "skins/SkinTable.inc"
#undef AULIVO_SKIN
    };
    return all;
}

}  // namespace

void SkinConst::create(const QString& locale)
{
    Singletons::get<SkinConst>([&] { return make<SkinConst>(Key(), locale); });
}

const SkinConst& SkinConst::data()
{
    // Views get here through the skin functions, so create() has to run before them for its locale
    // to count.
    return *Singletons::get<SkinConst>([] { return make<SkinConst>(Key(), QString()); });
}

void SkinConst::initialize()
{
    EventSource::initialize();
    loadDefaultBgSkin();
}

std::optional<SkinClassSet> SkinConst::find(const QString& name) const
{
    static const auto byName = [] {
        QHash<QString, const SkinRow*> found;
        for (const SkinRow& row : rows())
            found.insert(row.name, &row);
        return found;
    }();
    const SkinRow* row = byName.value(name);
    if (!row)
        return {};
    // Without a picture name the last four letters of the skin's name are dropped: "PlaySkin"
    // takes the picture "Play".
    const auto& first = SkinPicture::find(row->picture.isEmpty() ? QStringView(name).chopped(4) : row->picture);
    const auto& second = row->secondPicture.isEmpty() ? first : SkinPicture::find(row->secondPicture);
    const auto image = [&](std::size_t slot) {
        const auto& wanted = row->pattern->at(slot);
        return wanted ? SkinImage(wanted->ofSecond ? second : first, wanted->look, _locale) : SkinImage();
    };
    return SkinClassSet{image(0), image(1), image(2), image(3), image(4), image(5), image(6), image(7)};
}

QStringList SkinConst::names()
{
    QStringList names;
    for (const SkinRow& row : rows())
        names.append(row.name);
    return names;
}

void SkinConst::loadDefaultBgSkin()
{
    const int folder = static_cast<int>(QZMobileUtil::getOptimizeScale() * 100);
    _defaultBgSkinLoader = make<PictureLoader>();
    _defaultBgSkinLoader->addEventListener(HttpLoader::complete, {this, [this] {
                                                                      // The picture has to be taken out before the loader
                                                                      // is let go.
                                                                      _defaultBgSkin = _defaultBgSkinLoader->picture();
                                                                      _defaultBgSkinLoader = nullptr;
                                                                  }});
    // Without the picture the rooms have a plain ground, which is no fault to trouble anyone with
    _defaultBgSkinLoader->load({.url = QStringLiteral("assets/skins/%1/DefaultBackground.png").arg(folder)});
}

std::shared_ptr<Bitmap> SkinConst::defaultBackgroundSkin()
{
    // A null image stays null when copied, which covers both loading and failure.
    QImage pixels = data()._defaultBgSkin.copy();
    if (pixels.isNull()) {
        pixels = QImage(QSize(800, 600) * QZMobileUtil::getOptimizeScale(), QImage::Format_RGB32);
        pixels.fill(palette::room);
    }
    return make<Bitmap>(pixels);
}

}  // namespace aulivo
