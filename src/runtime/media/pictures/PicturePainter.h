#pragma once

#include <QImage>

#include "runtime/media/pictures/PictureConverter.h"

class QPainter;

namespace aulivo {

/// Paints a running video at the very size at which it is seen.
class PicturePainter {
public:
    /// At whole pixels. The same picture in the same size is scaled only once.
    void paint(QPainter& painter, const std::shared_ptr<const VideoPicture>& picture, QRect area, bool smooth);

private:
    struct Band {
        int top;
        int height;
    };

    void scale(const VideoPicture& picture, QSize size, bool smooth);
    void paintBand(QPainter& painter, QRect area, Band band);

    PictureConverter _scaler;
    PictureConverter _colours;
    std::shared_ptr<const VideoPicture> _picture;
    ffmpeg::Frame _scaled;
    bool _smooth = false;
    ffmpeg::Frame _band = ffmpeg::makeFrame();        // a view into the scaled picture
    ffmpeg::Frame _bandPixels = ffmpeg::makeFrame();  // a view into the image
    QImage _image;
};

}  // namespace aulivo
