/*
 * Checks that painting just the region a stage reports as dirty leaves the same picture as
 * painting it from nothing. Random changes are made to a tree of nodes, the window image is
 * brought up to date by its dirty region, and then the tree is copied into a new stage whose
 * picture is compared with it. The window image lives on from frame to frame, so a place once
 * missed stays wrong and is found. A second test builds one such scene by hand.
 */
#include <gtest/gtest.h>

#include <QPainter>
#include <map>
#include <random>

#include "runtime/display/Stage.h"

namespace aulivo {
namespace {

constexpr QSize screen(90, 80);

/// The blur of a shadow may come out a shade lighter, depending on where it begins.
bool lookAlike(const QImage& one, const QImage& other)
{
    // The bytes become int before they are subtracted, so 0 and 1 differ by -1 and not by 255.
    const auto isSame = [](uchar a, uchar b) { return std::abs(a - b) <= 1; };
    // Compares raw bytes, so both images need the same size and format. A channel of 254 passes
    // for 255, but 253 doesn't.
    return std::equal(one.constBits(), one.constBits() + one.sizeInBytes(), other.constBits(), isSame);
}

/// A node that can be made again from what it was told last.
class Piece final : public Node {
public:
    void show(const QRectF& area, const QColor& colour)
    {
        _area = area;
        _colour = colour;
        contentChanged();
    }
    void recolour(QColor colour)
    {
        // The alpha stays as it was, so opaqueBounds() answers the same before and after, and the
        // area told to contentChanged() is the whole change.
        colour.setAlpha(_colour.alpha());
        _colour = colour;
        contentChanged(_area);
    }
    void draw(const QRectF& area, QRgb colour)
    {
        // Kept beside the graphics, because again() has to repeat the ellipses in the same order.
        _drawn.emplace_back(area, colour);
        graphics().beginFill(colour);
        graphics().drawEllipse(area.x(), area.y(), area.width(), area.height());
    }
    void erase()
    {
        _drawn.clear();
        graphics().clear();
    }

    using Copies = std::map<const Node*, std::shared_ptr<Piece>>;

    // Makes a new node from the stored values and does the same with the children, first to last,
    // which keeps their order. Each copy is entered under its original. The mask is left out,
    // since its copy may not exist yet; paintedAnew() sets it once the copies are there.
    [[nodiscard]] std::shared_ptr<Piece> again(Copies& copies) const
    {
        const auto copy = copies[this] = make<Piece>();
        copy->show(_area, _colour);
        for (const auto& [area, colour] : _drawn)
            copy->draw(area, colour);
        copy->setPosition(x(), y());
        copy->setScaleX(scaleX());
        copy->setScaleY(scaleY());
        copy->setAlpha(alpha());
        copy->setVisible(isVisible());
        copy->setClipRect(clipRect());
        copy->setFilters(filters());
        for (int i = 0; i < childCount(); ++i)
            copy->addChild(static_cast<const Piece&>(*childAt(i)).again(copies));
        return copy;
    }

protected:
    void paintContent(QPainter& painter) const override { painter.fillRect(_area, _colour); }
    [[nodiscard]] QRectF contentBounds() const override { return _area; }
    // A colour with an alpha of 128 covers nothing fully and gives an empty rectangle. The
    // ellipses aren't counted either.
    [[nodiscard]] QRectF opaqueBounds() const override { return _colour.alpha() == 255 ? _area : QRectF(); }

private:
    QRectF _area;
    QColor _colour;
    std::vector<std::pair<QRectF, QRgb>> _drawn;
};

/// Nodes to which anything may happen. Some of them only cut others.
class RandomTree {
public:
    explicit RandomTree(int seed) : _random(static_cast<unsigned>(seed))
    {
        for (auto* const nodes : {&_pieces, &_masks}) {
            for (int i = 0; i < 8; ++i) {
                nodes->push_back(make<Piece>());
                _root->addChild(nodes->back());
            }
        }
        _stage->addChild(_root);
        // A new QImage holds undefined pixels, so it starts with the same white that shown()
        // paints as the ground.
        _window.fill(Qt::white);
    }

    // Makes one change, drawn from the seeded generator, so in the same build the seed and the
    // frame that a failure prints lead to it again.
    void change()
    {
        const auto piece = any(_pieces);
        switch (number(0, 13)) {
        case 0: piece->show(area(), colour()); break;
        // Takes away the filled rectangle; ellipses and children stay.
        case 1: piece->show({}, {}); break;
        case 2: piece->recolour(colour()); break;
        case 3: piece->draw(area(), colour().rgb()); break;
        case 4: piece->erase(); break;
        case 5: move(*piece); break;
        case 6: stretch(*_root); break;
        case 7: piece->setVisible(!piece->isVisible()); break;
        case 8: piece->setAlpha(number(1, 2) / 2.0); break;
        case 9: piece->setClipRect(number(0, 1) ? std::optional(area()) : std::nullopt); break;
        case 10: piece->setMask(number(0, 1) ? any(_masks) : nullptr); break;
        case 11: changeMask(*any(_masks)); break;
        case 12: changeShadow(*piece); break;
        default: replant(piece);
        }
    }

    /// As the window has it, which paints only what has changed.
    const QImage& shown()
    {
        // Paints over what earlier frames left. A place missing from the region keeps its old
        // pixels and so differs from paintedAnew().
        QPainter painter(&_window);
        _stage->paint(painter, _stage->takeDirtyRegion(), Qt::white);
        return _window;
    }

    [[nodiscard]] QImage paintedAnew() const
    {
        Piece::Copies copies;
        const auto stage = make<Stage>(screen.width(), screen.height());
        stage->addChild(_root->again(copies));
        // replant() may have taken a piece out of the tree, where copying from the root doesn't
        // reach it. The map keeps such copies alive, as no parent does.
        for (const auto& piece : _pieces) {
            if (!copies.contains(piece.get()))
                (void)piece->again(copies);  // it isn't seen, but makes its mask one
        }
        // A piece without a mask looks up a null pointer, which is no key of the map, and is
        // passed over.
        for (const auto& [original, copy] : copies) {
            if (const auto mask = copies.find(original->mask().get()); mask != copies.end())
                copy->setMask(mask->second);
        }
        return stage->picture().convertToFormat(_window.format());
    }

private:
    int number(int least, int most) { return std::uniform_int_distribution(least, most)(_random); }
    // Both lists are filled in the constructor and not changed afterwards, so they are never empty
    // and the reference stays valid.
    const std::shared_ptr<Piece>& any(const std::vector<std::shared_ptr<Piece>>& pieces)
    {
        return pieces[number(0, static_cast<int>(pieces.size()) - 1)];
    }
    QRectF area() { return QRectF(number(-5, 15), number(-5, 15), number(1, 25), number(1, 25)); }
    QColor colour() { return {number(0, 255), number(0, 255), number(0, 255), number(0, 1) ? 255 : 128}; }
    void move(Node& node) { node.setPosition(number(-10, 60), number(-10, 60)); }
    void stretch(Node& node)
    {
        node.setScaleX(number(1, 2));
        node.setScaleY(number(1, 2));
    }
    void changeShadow(Piece& piece)
    {
        piece.setFilters(number(0, 1) ? std::vector{Filter::dropShadow(number(0, 2), 90, Qt::black, number(4, 12))}
                                      : std::vector<Filter>());
    }
    void changeMask(Piece& mask)
    {
        switch (number(0, 3)) {
        case 0: mask.show(area(), colour()); break;
        case 1: mask.draw(area(), colour().rgb()); break;
        case 2: mask.erase(); break;
        default: move(mask);
        }
    }
    // Three times in four the new parent is a piece, otherwise the root. A piece that contains the
    // chosen parent would close a circle, so it is taken out of its own parent instead, if it has
    // one.
    void replant(const std::shared_ptr<Piece>& piece)
    {
        const std::shared_ptr<Node> parent = number(0, 3) ? any(_pieces) : _root;
        if (!piece->contains(parent.get()))
            parent->addChildAt(piece, number(0, parent->childCount()));
        else if (piece->parent())
            piece->parent()->removeChild(piece.get());
    }

    std::mt19937 _random;
    std::shared_ptr<Piece> _root = make<Piece>();
    std::vector<std::shared_ptr<Piece>> _pieces;
    std::vector<std::shared_ptr<Piece>> _masks;
    std::shared_ptr<Stage> _stage = make<Stage>(screen.width(), screen.height());
    QImage _window{screen, QImage::Format_RGB32};
};

TEST(Repaint, leavesWhatPaintingAllWouldShow)
{
    constexpr int trees = 20;
    // The flag is 0 unless one is given, which makes the seeds 0 to 19.
    for (int seed = GTEST_FLAG_GET(random_seed), last = seed + trees; seed < last; ++seed) {
        RandomTree tree(seed);
        for (int frame = 0; frame < 100; ++frame) {
            // One change before the first frame, two before the second, three before the third,
            // and then from one again, so that several changes also meet in one region.
            for (int i = frame % 3; i >= 0; --i)
                tree.change();
            // Stops at the first difference, as the window would carry it on into later frames.
            ASSERT_TRUE(lookAlike(tree.shown(), tree.paintedAnew())) << "seed " << seed << ", frame " << frame;
        }
    }
}

TEST(Repaint, leavesNothingBesideARunningVideoThatSomethingShinesOver)
{
    const auto stage = make<Stage>(screen.width(), screen.height());
    const auto add = [&](const QRectF& area, const QColor& colour) {
        const auto piece = make<Piece>();
        piece->show(area, colour);
        stage->addChild(piece);
        return piece;
    };
    const auto video = add({0, 0, 40, 40}, Qt::red);
    add({0, 20, 40, 20}, Qt::black)->setAlpha(0.5);
    const auto beside = add({60, 60, 10, 10}, Qt::blue);
    QImage window(screen, QImage::Format_RGB32);
    QPainter painter(&window);
    stage->paint(painter, stage->takeDirtyRegion(), Qt::white);
    // Both changes go into the same dirty region: the recoloured area with a half transparent node
    // over its lower half, and the place of the hidden blue square, 60 to 70 each way. The pixel
    // at 65, 65 lies in that square and has to turn white.
    video->recolour(Qt::green);
    beside->setVisible(false);
    stage->paint(painter, stage->takeDirtyRegion(), Qt::white);
    EXPECT_EQ(window.pixelColor(65, 65), QColor(Qt::white));
}

}  // namespace
}  // namespace aulivo
