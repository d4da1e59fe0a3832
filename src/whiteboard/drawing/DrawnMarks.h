#pragma once

#include "runtime/display/Node.h"
#include "whiteboard/drawing/PagePicture.h"

namespace aulivo {

/// All that is drawn on a page, however much that is. The latest marks are painted one by one; those before them have
/// become a picture, which grows with them. No turn does more than a part of the work: after a full page has come, was
/// zoomed or has lost an old mark, the picture follows within some frames.
class DrawnMarks final : public Node {
public:
    using Layer = MarkList::Layer;
    using Make = MarkList::Make;

    void add(const Layer& mark);
    void addPart(const Layer& before, const Layer& part);  ///< of the same mark; nothing happens once that has gone
    /// A mark that takes no time until it is looked at, and about what each of its parts then does.
    void addLater(std::vector<Make> parts, double effort);
    void undo();  ///< the latest mark, with all its parts
    void clear();

    [[nodiscard]] std::shared_ptr<DrawnMarks> copy();  ///< for another board: they stay as they are now

protected:
    void initialize() override;
    void enteredStage() override;
    void leftStage() override { contentChanged(); }
    void paintContent(QPainter& painter) const override;
    [[nodiscard]] QRectF contentBounds() const override;
    [[nodiscard]] bool contentContains(QPointF /*point*/) const override { return false; }

private:
    // In the order of drawing, some parts are on the picture, some wait, and the latest are children
    [[nodiscard]] std::span<const MarkList::Part> waiting() const;
    void show(const Layer& latest);
    void showWaiting();
    void letWait(int children);  ///< the lowest of them

    // What is to be done next
    void follow();
    void plan() const;
    void work();
    void renewPicture();
    void growPicture();
    [[nodiscard]] bool isBehind() const;
    [[nodiscard]] bool isPictureOutdated() const;
    [[nodiscard]] QSize pictureSize() const;
    [[nodiscard]] std::size_t countTooOld() const;

    MarkList _marks;
    PagePicture _picture;
    std::optional<PagePicture> _next;  // takes the place of the picture once it has as many parts
    mutable bool _isPlanned = false;
};

}  // namespace aulivo
