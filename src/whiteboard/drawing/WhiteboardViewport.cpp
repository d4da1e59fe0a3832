/*
 * Builds the board from stacked nodes and swaps page contents without showing the gap between two
 * pages. Images, marks and the highlight lie on the page, while pointers and the snapshot lie
 * beside it, so the snapshot can stand in while the page is hidden. Two things can ask for that,
 * `useSnapshot` and a picture being waited for, and both end up in `showSnapshot`, which alone
 * switches between page and snapshot.
 */
#include "whiteboard/drawing/WhiteboardViewport.h"

#include "runtime/display/Bitmap.h"
#include "runtime/display/DevicePixels.h"
#include "runtime/display/Stage.h"
#include "whiteboard/drawing/BlinkerLayer.h"
#include "whiteboard/drawing/DrawnMarks.h"
#include "whiteboard/drawing/IWhitebordDataRender.h"
#include "whiteboard/pages/ImageLayer.h"
#include "whiteboard/pages/ImageLoadResultEvent.h"

namespace aulivo {
namespace {

constexpr QSizeF board(WhiteboardViewport::DEFAULT_WORKAREA_WIDTH, WhiteboardViewport::DEFAULT_WORKAREA_HEIGHT);

QImage pictureOf(const Node& node, QSize size, const QColor& ground)
{
    // Each axis has its own scale, so the whole board fills the picture whatever its proportions.
    return drawToPicture(
        node, size,
        {.scaleX = size.width() / board.width(), .scaleY = size.height() / board.height(), .ground = ground});
}

void empty(Node& node)
{
    while (node.childCount() > 0)
        node.removeChildAt(node.childCount() - 1);
}

}  // namespace

WhiteboardViewport::WhiteboardViewport() : _marks(make<DrawnMarks>()), _snapshot(make<Bitmap>()) {}

void WhiteboardViewport::initialize()
{
    PagedBoard::initialize();
    graphics().beginFill(0xFFFFFF);
    graphics().drawRect(0, 0, board.width(), board.height());
    page()->addChild(_images);
    page()->addChild(_marks);
    page()->addChild(_highlight);
    addChild(_pointers);
    addChild(_snapshot);
}

void WhiteboardViewport::fitted()
{
    for (int i = 0; i < _pointers->childCount(); ++i)
        keepSize(*_pointers->childAt(i));
}

// What is on the page

void WhiteboardViewport::changeBackground(const std::shared_ptr<Node>& first, const std::shared_ptr<Node>& second)
{
    // The new ones come first: one that stays must not be taken off, nor dropped as if nobody needed it.
    for (const auto& image : {first, second}) {
        if (!image)
            continue;
        image->setWidth(board.width());
        image->setHeight(board.height());
        _images->addChild(image);
    }
    // The new images are last in the list, so removing from the front leaves just them: with A and
    // B there and only C wanted, A and B go. Without any image given, the background becomes
    // empty.
    const int wanted = (first ? 1 : 0) + (second ? 1 : 0);
    while (_images->childCount() > wanted)
        _images->removeChildAt(0);
}

void WhiteboardViewport::addDrawLayer(const std::shared_ptr<IWhitebordDataRender>& layer)
{
    _marks->add(layer);
}

void WhiteboardViewport::undo()
{
    _marks->undo();
}

void WhiteboardViewport::clear(bool protectImage)
{
    stopBlink();
    _marks->clear();
    if (protectImage)
        return;
    // Waiting for a picture is pointless once the images go. A freeze by `useSnapshot` stays.
    freezeUntilThere(nullptr);
    empty(*_images);
    showWholePage();
}

void WhiteboardViewport::clearForNextPage()
{
    clear(true);
    showWholePage();
}

void WhiteboardViewport::clearForPageWith(const QString& pictureUrl)
{
    // Must come before the clearing, since the snapshot has to show the old page.
    // `clearForNextPage` keeps the image and thereby skips the branch of `clear` that would end
    // the waiting at once.
    freezeUntilThere(ImageLayer::findResting(pictureUrl));
    clearForNextPage();
}

void WhiteboardViewport::startBlink(const std::shared_ptr<BlinkerLayer>& blinker)
{
    stopBlink();
    _highlight->addChild(blinker);
}

void WhiteboardViewport::stopBlink()
{
    empty(*_highlight);
}

void WhiteboardViewport::setPoiner(const std::shared_ptr<Node>& pointer)
{
    keepSize(*pointer);
    _pointers->addChild(pointer);
}

void WhiteboardViewport::clearAllPointers()
{
    empty(*_pointers);
}

// Pictures

void WhiteboardViewport::useSnapshot()
{
    _isFrozen = true;
    showSnapshot();
}

void WhiteboardViewport::clearSnapshot()
{
    _isFrozen = false;
    showSnapshot();
}

void WhiteboardViewport::freezeUntilThere(const std::shared_ptr<ImageLayer>& picture)
{
    // Otherwise the picture awaited before could end the wait for the new one.
    if (_awaited)
        _awaited->removeEventListenersOf(this);
    _awaited = picture;
    // A failed load ends the waiting too, or the board would stay frozen.
    if (picture)
        picture->addEventListener({ImageLoadResultEvent::DID_SUCCESS_LOAD, ImageLoadResultEvent::DID_ERROR_LOAD},
                                  {this, [this] { freezeUntilThere(nullptr); }});
    showSnapshot();
}

void WhiteboardViewport::showSnapshot()
{
    const bool isNeeded = _isFrozen || _awaited;
    // The page is visible exactly when no snapshot is shown, so its visibility tells the present
    // state. A second reason to freeze thus keeps the first picture, and the page returns only
    // when both reasons are gone.
    if (isNeeded != page()->isVisible())
        return;
    // Hidden before the drawing to stay out of the picture; the page itself is hidden only after
    // it has been drawn.
    _pointers->setVisible(!isNeeded);
    if (isNeeded) {
        const double seen = DevicePixels::perUnitOf(*this);
        // Without a usable scale one pixel per unit is taken, and the size is at least 1 × 1, so
        // the picture is never empty.
        const double scale = seen > 0 ? seen : 1;
        QImage picture = drawToPicture(*this, (board * scale).toSize().expandedTo({1, 1}),
                                       {.scaleX = scale, .scaleY = scale, .ground = Qt::white});
        // At scale 2 the picture has twice the pixels each way; the ratio of 2 brings it back to
        // the size of the board.
        picture.setDevicePixelRatio(scale);
        _snapshot->setPixels(picture);
    } else {
        _snapshot->setPixels({});
    }
    page()->setVisible(!isNeeded);
}

std::shared_ptr<Bitmap> WhiteboardViewport::getSnapshotForThumbnail()
{
    // On a frozen board the pointers are hidden already and must remain so afterwards.
    const bool arePointersShown = _pointers->isVisible();
    _pointers->setVisible(false);
    auto picture = make<Bitmap>(pictureOf(*this, {120, 90}, Qt::white));
    _pointers->setVisible(arePointersShown);
    return picture;
}

std::shared_ptr<Bitmap> WhiteboardViewport::getDrawToolSnapShot() const
{
    return make<Bitmap>(pictureOf(*_marks, {1200, 900}, Qt::transparent));
}

}  // namespace aulivo
