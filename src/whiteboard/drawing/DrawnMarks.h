#pragma once

#include <QImage>

#include "runtime/display/Node.h"

class QPainter;

namespace aulivo {

class IWhitebordDataRender;

/// All that is drawn on a page, however much that is. The latest marks are painted one by one; those before them have
/// become a picture, which grows with them. No turn does more than a part of the work: after a full page has come, was
/// zoomed or has lost an old mark, the picture follows within some frames.
class DrawnMarks final : public Node {
public:
    using Layer = std::shared_ptr<IWhitebordDataRender>;
    using Make = std::function<Layer()>;

    void add(const Layer& mark);
    void addPart(const Layer& before, const Layer& part);  ///< of the same mark; nothing happens once that has gone
    /// A mark that takes no time until it is looked at, and about what each of its parts then does.
    void addLater(std::vector<Make> parts, double effort);
    void undo();  ///< the latest mark, with all its parts
    void clear();

    [[nodiscard]] std::shared_ptr<DrawnMarks> copy();  ///< for another board: they stay as they are now
    bool isBeingCopied = false;  ///< painted in another size than on the screen, for which it needn't get ready

protected:
    void initialize() override;
    void enteredStage() override { follow(); }
    void paintContent(QPainter& painter) const override;
    [[nodiscard]] QRectF contentBounds() const override;
    [[nodiscard]] bool contentContains(QPointF /*point*/) const override { return false; }

private:
    struct Part {
        int mark = 0;
        Make make;
        Layer layer;  // none: it is made when it is needed
        double effort = 0;
        QRectF area;  // on the picture

        [[nodiscard]] Layer look() const { return layer ? layer : make(); }
    };
    struct Picture {
        QImage image;
        std::size_t count = 0;  // of the parts that are on it, from the first on
        QRectF area;            // that is painted
    };

    void push(int mark, const Layer& layer);
    void remove(std::size_t index);

    // The work
    void follow();
    void plan() const;
    void work();
    void beginRenewal();
    void renew();
    void paintNext();
    void grow();
    void showRest();
    void letAllWait();
    void dropOldest();
    [[nodiscard]] bool isBehind() const;
    [[nodiscard]] bool isOutdated() const;
    [[nodiscard]] double effortFrom(std::size_t index) const;
    [[nodiscard]] bool isRestShort() const;
    [[nodiscard]] bool isTooMuch() const;
    [[nodiscard]] QSize pictureSize() const;

    std::vector<Part> _parts;  // in the order of drawing
    int _lastMark = 0;
    QImage _ground;                     // what was too much to keep
    Picture _picture;                   // those behind it are children, or wait for their turn
    QRectF _stale;                      // where the picture has marks that are gone
    std::optional<Picture> _next;       // takes the place of the picture once it has as many parts
    mutable double _pixelsPerUnit = 2;  // on the screen, when it was painted last
    mutable bool _isPlanned = false;
};

}  // namespace aulivo
