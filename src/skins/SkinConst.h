#pragma once

#include <optional>

#include "runtime/display/Bitmap.h"
#include "skins/SkinClassSet.h"

namespace aulivo {

class PictureLoader;

/// Where every view takes its skins from: "SkinConst::PlaySkin()". Made once, in the language of the client.
class SkinConst final : public EventSource {
    struct Key {};

public:
    SkinConst(Key, QString locale) : _locale(std::move(locale)) {}
    static void create(const QString& locale);  ///< the first call counts
    static const SkinConst& data();

// One function for each skin of the table.
#define AULIVO_SKIN(name, ...) \
    [[nodiscard]] static SkinClassSet name() { return *data().find(QStringLiteral(#name)); }
#include "skins/SkinTable.inc"
#undef AULIVO_SKIN

    [[nodiscard]] std::optional<SkinClassSet> find(const QString& name) const;
    [[nodiscard]] static QStringList names();
    [[nodiscard]] const QString& locale() const { return _locale; }

    /// The ground of the rooms; in its plain colour while the picture is being loaded, and when it can't be.
    [[nodiscard]] static std::shared_ptr<Bitmap> defaultBackgroundSkin();

protected:
    void initialize() override;

private:
    void loadDefaultBgSkin();

    QString _locale;
    std::shared_ptr<PictureLoader> _defaultBgSkinLoader;
    QImage _defaultBgSkin;
};

}  // namespace aulivo
