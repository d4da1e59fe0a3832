#pragma once

#include <QRegion>

#include "runtime/display/NodePicture.h"

namespace aulivo {

class Node;

/// Paints a tree of nodes, and of that only what touches a given region.
class Painter {
public:
    enum class Copies { Kept, None };  ///< none: what is painted won't be painted so again

    Painter(QPainter& painter, QRegion region, Copies copies = Copies::Kept)
        : _painter(painter), _region(std::move(region)), _copies(copies)
    {
    }

    /// `space` is that of the node's parent.
    void paint(const Node& node, const PixelSpace& space, double opacity = 1);
    /// The node without its place, scale, alpha and filters; `space` is its own.
    void paintInside(const Node& node, const PixelSpace& space, double opacity);

    /// Paints the node as part of the content of another, in whose units the painter stands.
    static void paintAsContent(QPainter& painter, const Node& node);

    /// From now on leaves out what one opaque thing hides in the whole region. False when there is no such thing.
    bool skipHidden(const Node& root, const PixelSpace& space);

private:
    [[nodiscard]] static PixelSpace spaceOf(const Node& node, const PixelSpace& parent);
    [[nodiscard]] bool isWithin(const QRectF& pixels) const;
    [[nodiscard]] const Node* findCover(const Node& node, const PixelSpace& space) const;
    void cut(const Node& node, const PixelSpace& space);
    void paintShadow(const Node& node, const PixelSpace& space, double opacity);
    void paintLook(const Node& node, const PixelSpace& space, double opacity);

    QPainter& _painter;
    QRegion _region;
    Copies _copies;
    const Node* _cover = nullptr;  // until it is reached, nothing can be seen
};

}  // namespace aulivo
