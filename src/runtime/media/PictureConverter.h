#pragma once

#include <QImage>

#include "runtime/media/VideoPicture.h"

namespace aulivo {

/// Turns pictures into images that can be painted. Keeps what the next picture of the same kind can use again.
class PictureConverter {
public:
    /// Even heights are the fastest.
    [[nodiscard]] QImage toImage(const VideoPicture& picture, QSize size, bool smooth = true);
    [[nodiscard]] QImage toImage(const VideoPicture& picture) { return toImage(picture, picture.size()); }

    /// The same picture in another size and colour form.
    [[nodiscard]] ffmpeg::Frame toFrame(const AVFrame& picture, QSize size, AVPixelFormat format);

private:
    struct Target {
        QSize size;
        AVPixelFormat format;
        std::uint8_t* const* planes;
        const int* strides;
    };

    static void convert(ffmpeg::Scaler& scaler, const AVFrame& from, const Target& to, int method);
    [[nodiscard]] const AVFrame& scale(const AVFrame& picture, QSize size, int method);

    ffmpeg::Scaler _scaler;
    ffmpeg::Scaler _colours;
    ffmpeg::Frame _scaled;
    QImage _image;
};

}  // namespace aulivo
