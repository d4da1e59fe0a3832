#pragma once

#include <QSizeF>
#include <QStringView>
#include <span>

#include "skins/PictureFamily.h"

namespace aulivo {

/// One of the client's drawn pictures, in all its looks.
struct SkinPicture {
    const char16_t* name = u"";
    PictureFamily family = {};
    double width = 0;  ///< at device factor 1
    double height = 0;
    const char* sign = "";        ///< a name of the sign font
    const char* chosenSign = "";  ///< in place of it when selected
    const char* caption = "";     ///< a key of the captions, or a text that is the same in every language

    [[nodiscard]] static std::span<const SkinPicture> all();
    [[nodiscard]] static const SkinPicture& find(QStringView name);  ///< throws Error when there is none
};

}  // namespace aulivo
