#pragma once

#include "skins/PictureNode.h"

namespace aulivo {

/// One look of one picture, of which a view makes as many nodes as it needs. May be empty.
class SkinImage {
public:
    SkinImage() = default;
    SkinImage(const SkinPicture& picture, PictureLook look, const QString& locale)
        : _picture(&picture), _look(look), _locale(locale)
    {
    }

    explicit operator bool() const { return _picture != nullptr; }
    [[nodiscard]] std::shared_ptr<PictureNode> create() const { return make<PictureNode>(*_picture, _look, _locale); }
    [[nodiscard]] QSizeF designSize() const { return {_picture->width, _picture->height}; }

    friend bool operator==(const SkinImage&, const SkinImage&) = default;

private:
    const SkinPicture* _picture = nullptr;
    PictureLook _look = PictureLook::Up;
    QString _locale;
};

}  // namespace aulivo
