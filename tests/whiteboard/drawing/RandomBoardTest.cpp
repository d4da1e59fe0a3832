/*
 * Makes random changes to a board and, after each, compares what has been painted with a simpler
 * drawing made from scratch. RandomBoard sends the same records to two boards, one shown in a
 * window and one for thumbnails, and keeps its own list of marks beside them. Undo, clear and page
 * turns have to change that list in step with both boards, or the comparisons mean nothing. The
 * seed decides the whole run, and the names that change() returns tell how a failing board came
 * about.
 */
#include <gtest/gtest.h>

#include <QPainter>
#include <random>

#include "data/whiteboard/LineDrawsData.h"
#include "data/whiteboard/LineInitData.h"
#include "data/whiteboard/ShapeDrawData.h"
#include "data/whiteboard/TextDrawData.h"
#include "runtime/display/Bitmap.h"
#include "runtime/display/Stage.h"
#include "support/waitFor.h"
#include "whiteboard/drawing/DrawTool.h"
#include "whiteboard/drawing/DrawnMarks.h"
#include "whiteboard/drawing/RemoteWhitebordToolManager.h"
#include "whiteboard/drawing/ShapeTool.h"
#include "whiteboard/drawing/TextLayer.h"
#include "whiteboard/drawing/WhiteboardViewport.h"

namespace aulivo {
namespace {

constexpr QSizeF page(WhiteboardViewport::DEFAULT_WORKAREA_WIDTH, WhiteboardViewport::DEFAULT_WORKAREA_HEIGHT);
constexpr QSize screen(400, 300);

/// The edges of a mark that has become a picture may lie half a pixel beside it: nearly each pixel has to be found
/// there.
bool isFoundIn(const QImage& one, const QImage& other)
{
    // A channel may lie 100 outside the range found in the 3 by 3 pixels around the place. On
    // plain white, 155 to 255 passes, so a soft edge is accepted while a full blue pixel, whose
    // red is 0, is not.
    constexpr int softness = 100;
    const auto isBetween = [&](int x, int y, int (*channel)(QRgb)) {
        int least = 255;
        int most = 0;
        for (int row = std::max(y - 1, 0); row <= std::min(y + 1, other.height() - 1); ++row) {
            const auto* const pixels = reinterpret_cast<const QRgb*>(other.constScanLine(row));
            for (int column = std::max(x - 1, 0); column <= std::min(x + 1, other.width() - 1); ++column) {
                least = std::min(least, channel(pixels[column]));
                most = std::max(most, channel(pixels[column]));
            }
        }
        const int value = channel(reinterpret_cast<const QRgb*>(one.constScanLine(y))[x]);
        return value >= least - softness && value <= most + softness;
    };
    int strays = 0;
    for (int y = 0; y < one.height(); ++y) {
        for (int x = 0; x < one.width(); ++x) {
            if (one.pixel(x, y) != other.pixel(x, y) &&
                (!isBetween(x, y, qRed) || !isBetween(x, y, qGreen) || !isBetween(x, y, qBlue)))
                ++strays;
        }
    }
    // One pixel in 2000 may stray: 60 on the 400 by 300 screen, 5 on a thumbnail of 120 by 90.
    return strays <= one.width() * one.height() / 2000;
}

bool lookAlike(const QImage& one, const QImage& other)
{
    // Both ways are needed. Where one image lacks a thin line, its white still passes, as the
    // other has white right beside the line; seen from the other side, the line's colour is
    // nowhere near and counts as strays. Both images must have the same size.
    return isFoundIn(one, other) && isFoundIn(other, one);
}

/// A board in a window that paints what has changed, beside a list of its marks that is drawn whole whenever it is
/// seen. Each author has a part of the page and a colour: who of them is on top can't be seen.
class RandomBoard {
public:
    explicit RandomBoard(int seed) : _random(static_cast<unsigned>(seed))
    {
        _board->setWidth(screen.width());
        _board->setHeight(screen.height());
        _stage->addChild(_board);
        _window.fill(Qt::white);
    }

    QString change()
    {
        // Of 25 numbers, 11 draw a line and 3 undo up to 12 marks at a time, so the board fills
        // and empties while the rarer changes come in between.
        switch (number(0, 24)) {
        case 0: clear(); return u"clear"_s;
        case 1: turnPage(); return u"turn the page"_s;
        case 2: zoom(); return u"zoom"_s;
        case 3: move(); return u"move"_s;
        case 4: resize(); return u"resize"_s;
        case 5: takeAway(); return u"take the board away"_s;
        case 6:
        case 7:
        case 8: undo(); return u"undo"_s;
        case 9: write(); return u"write"_s;
        case 10: drawShape(); return u"draw a shape"_s;
        case 11:
        case 12:
        case 13: continueLine(); return u"continue a line"_s;
        default: drawLine(); return u"draw a line"_s;
        }
    }

    /// Nothing that has been shown and is gone may stay, however long the rest takes.
    [[nodiscard]] bool showsWhatItHas()
    {
        // One frame may leave work undone, so the window is held against what the stage draws as a
        // whole now, not against the list of marks.
        frame();
        return lookAlike(_window, _stage->picture().convertToFormat(_window.format()));
    }
    [[nodiscard]] bool showsAllMarks()
    {
        frames();
        const double fit = _board->fitScale();
        const auto marks = plainly();
        marks->setScaleX(_zoom * fit);
        marks->setScaleY(_zoom * fit);
        // The zoom is remembered here, but the position is read back from the board, so wherever
        // the board lets a move end is taken as given.
        marks->setPosition(_board->getViewPosition().x() * fit, _board->getViewPosition().y() * fit);
        const auto board = make<Node>();
        board->setClipRect(QRectF({0, 0}, (page + QSizeF(1, 1)) * fit));
        board->addChild(marks);
        const auto stage = make<Node>();
        stage->addChild(board);
        return lookAlike(_window,
                         drawToPicture(*stage, screen, {.ground = Qt::white}).convertToFormat(_window.format()));
    }
    [[nodiscard]] bool isSeenOnThumbnails() const
    {
        const DrawOptions small{.scaleX = 120 / page.width(), .scaleY = 90 / page.height(), .ground = Qt::white};
        const QImage all = drawToPicture(*plainly(), {120, 90}, small);
        const auto copy = make<WhiteboardViewport>();
        // A second board gets a copy of the marks as background alone, and its thumbnail has to
        // look like that of the board they were drawn on.
        copy->changeBackground(nullptr, _thumbnail->marks()->copy());
        return lookAlike(_thumbnail->getSnapshotForThumbnail()->pixels(), all) &&
               lookAlike(copy->getSnapshotForThumbnail()->pixels(), all);
    }

private:
    // One mark of three kinds: a text if that is set, else a shape if that is set, else a line,
    // which needs a style and at least one point.
    struct Mark {
        int author;
        std::vector<QPointF> line;
        Value style;
        std::shared_ptr<const TextDrawData> text;
        std::shared_ptr<const ShapeDrawData> shape;

        [[nodiscard]] std::shared_ptr<Node> draw() const
        {
            if (text) {
                auto layer = make<TextLayer>(text->text, static_cast<QRgb>(text->color), text->size);
                layer->setPosition(text->point.x(), text->point.y());
                return layer;
            }
            if (shape) {
                ShapeTool tool(shape->type, static_cast<QRgb>(shape->color));
                tool.setCurrentPoint({shape->width, shape->height});
                tool.setInitialPoint(shape->point);
                return tool.getLayer();
            }
            const LineInitData start(author, style, line.front());
            DrawTool pen(static_cast<int>(start.lineweight()), static_cast<QRgb>(start.color()), start.alpha());
            for (const QPointF& point : line)
                pen.setCurrentPoint(point);
            return pen.getLayer();
        }
    };

    void tell(const WhiteboardEventData& record)
    {
        _tools->restore(record);
        _toolsOfThumbnail->restore(record);
    }

    // What people do
    void drawLine()
    {
        const int author = number(1, 3);
        auto mark = std::make_shared<Mark>(Mark{.author = author, .line = points(author), .style = style(author)});
        tell(LineInitData(author, mark->style, mark->line.front()));
        tell(LineDrawsData(author, mark->line));
        // Has to be set before the mark is moved into the list. The pen is weak: once the list
        // drops the mark, lock() gives null and the line counts as ended.
        _pens[author] = mark;
        _marks.push_back(std::move(mark));
    }
    void continueLine()
    {
        const int author = number(1, 3);
        const auto mark = _pens[author].lock();
        if (mark && mark->style[2] != Value(100))
            return;  // where it shines through, one could see where its parts meet
        const auto more = points(author);
        // Sent even when the author has no line left, be it undone, cleared or followed by a
        // shape. The list gains nothing then, so the boards must show nothing new either.
        tell(LineDrawsData(author, more));
        if (mark)
            mark->line.insert(mark->line.end(), more.begin(), more.end());
    }
    void write()
    {
        const int author = number(1, 3);
        const auto text = make<TextDrawData>(author, u"We are here"_s, 0, 0, place(author), 1, colour(author));
        tell(*text);
        _marks.push_back(std::make_shared<Mark>(Mark{.author = author, .text = text}));
    }
    void drawShape()
    {
        const int author = number(1, 3);
        const auto shape =
            make<ShapeDrawData>(author, number(0, 7), number(-40, 40), 20, place(author), colour(author));
        tell(*shape);
        // A shape ends the author's line, while write() leaves the pen alone, so a line can go on
        // after a text.
        _pens.erase(author);
        _marks.push_back(std::make_shared<Mark>(Mark{.author = author, .shape = shape}));
    }
    void undo()
    {
        // May ask for more than there is: with 3 marks and 5 rounds, the last two undo on empty
        // boards, and pop_back must not run on an empty list.
        for (int i = number(1, 12); i > 0; --i) {
            _board->undo();
            _thumbnail->undo();
            if (!_marks.empty())
                _marks.pop_back();
        }
    }
    void clear()
    {
        _board->clear();
        _thumbnail->clear();
        _marks.clear();
        // The board is expected back at its normal size after clearing, and showsAllMarks scales
        // by this value.
        _zoom = 1;
    }
    void turnPage()
    {
        _board->clearForNextPage();
        _thumbnail->clear();
        _marks.clear();
        _zoom = 1;
        Value drawn = Value::list();
        // The first factor leaves about half of the pages empty; the others get 1 to 40 lines.
        for (int i = number(0, 1) * number(1, 40); i > 0; --i) {
            const int author = number(1, 3);
            auto mark = std::make_shared<Mark>(Mark{.author = author, .line = points(author), .style = style(author)});
            Value line = Value::list({mark->style});
            for (const QPointF& point : mark->line)
                line.append(Value::list({point.x(), point.y()}));
            drawn.append(line);
            _marks.push_back(std::move(mark));
        }
        _tools->createCurrentLineView(drawn);
        _toolsOfThumbnail->createCurrentLineView(drawn);
    }

    // How it is looked at
    void zoom()
    {
        // From 0.5 to 3 in halves; changeScale takes percent, so 1.5 is passed as 150.
        _zoom = number(1, 6) / 2.0;
        _board->changeScale(_zoom * 100);
    }
    void move() { _board->scrollView(-QPointF(number(0, 300), number(0, 200))); }
    void resize()
    {
        _board->setWidth(number(250, screen.width()));
        _board->setHeight(number(200, screen.height()));
    }
    void takeAway()
    {
        _stage->removeChild(_board.get());
        // These lines arrive while the board is off the stage and have to be seen once it is back.
        for (int i = number(0, 10); i > 0; --i)
            drawLine();
        _stage->addChild(_board);
    }

    int number(int least, int most) { return std::uniform_int_distribution(least, most)(_random); }
    static int colour(int author) { return author == 1 ? 0xFF0000 : author == 2 ? 0x00A000 : 0x0000FF; }
    // Authors get rows of their own: y 30 to 100, 160 to 230 and 290 to 360. The gaps of 60 keep
    // lines up to 8 wide apart, and a row has a single colour, so the order of marks can't show.
    QPointF place(int author) { return QPointF(number(20, 450), 130 * author - number(30, 100)); }
    Value style(int author) { return Value::list({number(2, 8), colour(author), number(0, 4) ? 100 : 50}); }
    std::vector<QPointF> points(int author)
    {
        std::vector<QPointF> points(number(2, 25));
        for (QPointF& point : points)
            point = place(author);
        return points;
    }

    void frame()
    {
        testing::letPass(17);
        QPainter painter(&_window);
        _stage->paint(painter, _stage->takeDirtyRegion(), Qt::white);
    }
    void frames()
    {
        for (int i = 0; i < 15; ++i)
            frame();
    }
    [[nodiscard]] std::shared_ptr<Node> plainly() const
    {
        auto all = make<Node>();
        all->setClipRect(QRectF({0, 0}, page));
        for (const auto& mark : _marks)
            all->addChild(mark->draw());
        return all;
    }

    std::mt19937 _random;
    std::vector<std::shared_ptr<Mark>> _marks;
    std::map<int, std::weak_ptr<Mark>> _pens;
    double _zoom = 1;

    std::shared_ptr<Stage> _stage = make<Stage>(screen.width(), screen.height());
    std::shared_ptr<WhiteboardViewport> _board = make<WhiteboardViewport>();
    std::shared_ptr<RemoteWhitebordToolManager> _tools = make<RemoteWhitebordToolManager>(_board);
    std::shared_ptr<WhiteboardViewport> _thumbnail = make<WhiteboardViewport>();
    std::shared_ptr<RemoteWhitebordToolManager> _toolsOfThumbnail = make<RemoteWhitebordToolManager>(_thumbnail);
    QImage _window{screen, QImage::Format_RGB32};
};

TEST(RandomBoard, showsItsMarksWhateverIsDoneToIt)
{
    constexpr int boards = 2;
    // With the flag left at 0, seeds 0 and 1 run. Passing the seed from a failure's story makes
    // that board come first.
    for (int seed = GTEST_FLAG_GET(random_seed), last = seed + boards; seed < last; ++seed) {
        RandomBoard board(seed);
        QStringList done;
        const auto story = [&] { return u"seed %1: %2"_s.arg(seed).arg(done.join(u", "_s)).toStdString(); };
        for (int i = 0; i < 40; ++i) {
            done.append(board.change());
            ASSERT_TRUE(board.showsWhatItHas()) << story();
            // The full checks come after changes 0, 4, 8 and so on. They let 15 frames pass, so in
            // between, unfinished work can pile up over several changes.
            if (i % 4 > 0)
                continue;
            ASSERT_TRUE(board.showsAllMarks()) << story();
            ASSERT_TRUE(board.isSeenOnThumbnails()) << story();
        }
    }
}

}  // namespace
}  // namespace aulivo
