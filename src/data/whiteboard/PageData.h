#pragma once

#include "data/wire.h"

namespace aulivo {

/// One page of the whiteboard with all that is on it.
class PageData final : public Object {
public:
    static std::shared_ptr<PageData> create(const Value& data);  ///< none for nothing

    QString image;  ///< path or address of the background; may be empty
    Value textData;
    Value scaleData;     ///< [[percent, percent above 100], scroll offset]
    Value drawData;      ///< lines, shapes and texts, in the order of drawing
    bool isSWF = false;  ///< the background is a slide that can be animated
    Value presentation;  ///< [is playing, position, step]
    int bookId = 0;      ///< the document that it belongs to
    QString comment;

    [[nodiscard]] double scale() const { return scaleData[0][0].toNumber(); }
    [[nodiscard]] QPointF scrollPoint() const { return wire::point(scaleData[1]).value_or(QPointF()); }
    [[nodiscard]] bool isPlayingAnimation() const { return presentation[0].truth(); }
    [[nodiscard]] double animationPosition() const { return presentation.isList() ? presentation[1].toNumber() : -1; }
    [[nodiscard]] double animationStep() const { return presentation.isList() ? presentation[2].toNumber() : -1; }
};

}  // namespace aulivo
