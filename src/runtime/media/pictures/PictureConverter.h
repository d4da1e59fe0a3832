#pragma once

#include <QImage>

#include "runtime/media/pictures/VideoPicture.h"

namespace aulivo {

/// Changes size and colour form of pictures. Keeps what the next one of the same kind can use again.
class PictureConverter {
public:
    /// Fills a frame that says what it wants: size, format, range of colours and where.
    void convert(const AVFrame& from, const AVFrame& to, bool smooth = true);
    /// `spare`: an earlier result whose memory may serve again.
    [[nodiscard]] ffmpeg::Frame toFrame(const AVFrame& picture, QSize size, AVPixelFormat format, bool smooth = true,
                                        ffmpeg::Frame spare = {});
    [[nodiscard]] QImage toImage(const VideoPicture& picture);

    [[nodiscard]] static bool isPlanar(const AVFrame& picture);  ///< in the form in which nearly all video comes
    [[nodiscard]] static ffmpeg::Frame makeFrame(QSize size, AVPixelFormat format);
    /// With room behind its lines: the library writes whole blocks of pixels.
    [[nodiscard]] static QImage makeImage(QSize size);

private:
    struct Conversion {
        int fromWidth = 0;
        int fromHeight = 0;
        AVPixelFormat fromFormat = AV_PIX_FMT_NONE;
        int toWidth = 0;
        int toHeight = 0;
        AVPixelFormat toFormat = AV_PIX_FMT_NONE;
        int method = 0;
        AVColorSpace colorspace = AVCOL_SPC_UNSPECIFIED;
        bool hasFullRange = false;
        bool getsFullRange = false;
        friend bool operator==(const Conversion&, const Conversion&) = default;
    };

    void makeScaler();
    void setColours();

    ffmpeg::Scaler _scaler;
    Conversion _conversion;
};

}  // namespace aulivo
