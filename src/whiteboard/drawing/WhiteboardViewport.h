#pragma once

#include "whiteboard/drawing/PagedBoard.h"

namespace aulivo {

class Bitmap;
class BlinkerLayer;
class DrawnMarks;
class IWhitebordDataRender;
class ImageLayer;

/// The board with one page on it: the background, what is drawn, and the pointers of others.
class WhiteboardViewport final : public PagedBoard {
public:
    WhiteboardViewport();

    // What is on the page
    /// One or two pictures, the first below; each is stretched to the page, an ImageLayer fits its picture.
    void changeBackground(const std::shared_ptr<Node>& first, const std::shared_ptr<Node>& second = {});
    [[nodiscard]] const std::shared_ptr<DrawnMarks>& marks() const { return _marks; }  ///< all that is drawn
    void addDrawLayer(const std::shared_ptr<IWhitebordDataRender>& layer);
    void undo();                            ///< takes away the latest mark
    void clear(bool protectImage = false);  ///< all that is drawn; with the image go zoom and place
    void clearForNextPage();  ///< leaves only the image, in its whole size: the next page may have the same
    /// Likewise, for one with this picture. What is seen stays until that is unpacked, if it is kept.
    void clearForPageWith(const QString& pictureUrl);
    void startBlink(const std::shared_ptr<BlinkerLayer>& blinker);
    void stopBlink();

    // Pointers lie on the board, not on the page, and keep their own size
    void setPoiner(const std::shared_ptr<Node>& pointer);
    void clearAllPointers();

    // Pictures
    void useSnapshot();    ///< freezes what is seen, without pointers; what happens until `clearSnapshot` stays hidden
    void clearSnapshot();  ///< shows what happened
    [[nodiscard]] std::shared_ptr<Bitmap> getSnapshotForThumbnail();    ///< 120 × 90, without pointers
    [[nodiscard]] std::shared_ptr<Bitmap> getDrawToolSnapShot() const;  ///< 1200 × 900, only what is drawn

protected:
    void initialize() override;
    void fitted() override;

private:
    void freezeUntilThere(const std::shared_ptr<ImageLayer>& picture);  ///< is unpacked; none: no longer
    void showSnapshot();  ///< or what happened, once nobody needs it any more

    // From the bottom up; the first three lie on the page
    std::shared_ptr<Node> _images = make<Node>();
    std::shared_ptr<DrawnMarks> _marks;
    std::shared_ptr<Node> _highlight = make<Node>();
    std::shared_ptr<Node> _pointers = make<Node>();
    std::shared_ptr<Bitmap> _snapshot;
    bool _isFrozen = false;
    std::shared_ptr<ImageLayer> _awaited;
};

}  // namespace aulivo
