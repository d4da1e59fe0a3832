#pragma once

#include <QImage>

#include "runtime/media/VideoPicture.h"

namespace aulivo {

/// Turns pictures into images that can be painted. Keeps what the next picture of the same kind can use again.
class PictureConverter {
public:
    [[nodiscard]] QImage toImage(const VideoPicture& picture, QSize size, bool smooth = true);
    [[nodiscard]] QImage toImage(const VideoPicture& picture) { return toImage(picture, picture.size()); }

    /// The same picture in another size and colour form.
    [[nodiscard]] ffmpeg::Frame toFrame(const AVFrame& picture, QSize size, AVPixelFormat format);

private:
    void convert(const AVFrame& from, QSize size, AVPixelFormat format, std::uint8_t* const planes[],
                 const int strides[], int method);

    ffmpeg::Scaler _scaler;
    QImage _image;
};

}  // namespace aulivo
