#pragma once

#include <cmath>

#include "runtime/display/Node.h"
#include "runtime/media/pictures/PicturePainter.h"

namespace aulivo {

class CameraDevice;
class PictureFeed;
class PlayStream;

/// Shows a playing stream or a camera, stretched to its box. The last picture stays until `clear`.
class VideoDisplay final : public Node {
public:
    /// The picture itself has another size, as the first one has, and none after the last.
    static inline const QString pictureResized = u"pictureResized"_s;

    VideoDisplay();
    ~VideoDisplay() override;

    void attachStream(const std::shared_ptr<PlayStream>& stream);  ///< none: goes on showing the last picture
    void attachCamera(const std::shared_ptr<CameraDevice>& camera);
    void clear();  ///< detaches and wipes the picture

    [[nodiscard]] int videoWidth() const;  ///< of the picture itself; 0 before the first
    [[nodiscard]] int videoHeight() const;

    // The box, whatever the picture's size
    [[nodiscard]] double width() const override { return _box.width() * std::abs(scaleX()); }
    [[nodiscard]] double height() const override { return _box.height() * std::abs(scaleY()); }
    void setWidth(double width) override;
    void setHeight(double height) override;

    [[nodiscard]] bool smoothing() const { return _smoothing; }
    void setSmoothing(bool smoothing);
    int deblocking = 0;  ///< stored only: decoders do it where the codec asks for it

protected:
    void paintContent(QPainter& painter) const override;
    [[nodiscard]] QRectF contentBounds() const override { return {{0, 0}, _box}; }
    [[nodiscard]] QRectF opaqueBounds() const override { return _picture ? contentBounds() : QRectF(); }
    [[nodiscard]] bool contentContains(QPointF point) const override { return contentBounds().contains(point); }

private:
    void attach(std::shared_ptr<PictureFeed> feed);
    void setBox(QSizeF size);
    void takePicture();
    void show(std::shared_ptr<const VideoPicture> picture);

    QSizeF _box{320, 240};
    bool _smoothing = false;
    std::shared_ptr<PictureFeed> _feed;
    std::shared_ptr<const VideoPicture> _picture;

    mutable PicturePainter _pictures;
};

}  // namespace aulivo
