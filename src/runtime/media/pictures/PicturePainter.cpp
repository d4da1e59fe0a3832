/*
 * Scales a video picture once and paints it, straight from the frame if its colours are packed, or
 * else in bands that are turned to RGB one by one. `paint` decides whether the scaled frame still
 * fits, `scale` renews it, and `paintBand` points two reusable frames into it and into a small
 * image. These views own nothing, so `_scaled` has to stay as it is until the last band is
 * painted.
 */
#include "runtime/media/pictures/PicturePainter.h"

#include <QPainter>

namespace aulivo {
namespace {

/// Colours are turned for so many lines at a time, which then are painted while the processor still has them at hand.
/// Whole images would travel through the machine's memory twice more.
constexpr int linesAtATime = 64;

int even(int number)
{
    return number + number % 2;
}

}  // namespace

void PicturePainter::paint(QPainter& painter, const std::shared_ptr<const VideoPicture>& picture, QRect area,
                           bool smooth)
{
    if (picture != _picture || smooth != _smooth || !_scaled || area.size() != QSize(_scaled->width, _scaled->height)) {
        scale(*picture, area.size(), smooth);
        // Holding the picture keeps its address from being used again, so comparing pointers is
        // enough to notice a new one.
        _picture = picture;
        _smooth = smooth;
    }
    if (!PictureConverter::isPlanar(*_scaled)) {
        const QImage image(_scaled->data[0], area.width(), area.height(), _scaled->linesize[0], QImage::Format_RGB32);
        painter.drawImage(area.topLeft(), image);
        return;
    }
    const QRect seen = painter.hasClipping() ? painter.clipBoundingRect().toAlignedRect() : area;
    const int lines = even(area.height());  // two share their colours; frames have room for another
    const int height = std::min(linesAtATime, lines);
    for (int line = 0; line < lines; line += height) {
        // An area of 101 lines counts as 102, and its bands begin at 0 and 38, not 64. `lines` and
        // `height` are both even, so `top` is too, and `top / 2` in `paintBand` meets the right
        // line of colours.
        const int top = std::min(line, lines - height);  // all bands are alike, so the last may overlap
        if (seen.intersects({area.x(), area.y() + top, area.width(), height}))
            paintBand(painter, area, {top, height});
    }
}

void PicturePainter::scale(const VideoPicture& picture, QSize size, bool smooth)
{
    const AVFrame& frame = picture.frame();
    const bool isPlanar = PictureConverter::isPlanar(frame);
    if (isPlanar && size == picture.size())
        _scaled.reset(av_frame_clone(&frame));
    else
        _scaled =
            _scaler.toFrame(frame, size, isPlanar ? AV_PIX_FMT_YUV420P : AV_PIX_FMT_BGR0, smooth, std::move(_scaled));
}

void PicturePainter::paintBand(QPainter& painter, QRect area, Band band)
{
    const auto [top, height] = band;
    if (_image.size() != QSize(area.width(), height))
        _image = PictureConverter::makeImage({area.width(), height});

    const auto view = [&](AVFrame& frame, int format) {
        frame.width = area.width();
        frame.height = height;
        frame.format = format;
    };
    view(*_band, _scaled->format);
    _band->colorspace = _scaled->colorspace;
    _band->color_range = _scaled->color_range;
    for (int plane = 0; plane < 3; ++plane) {
        _band->data[plane] =
            _scaled->data[plane] + static_cast<std::ptrdiff_t>(plane == 0 ? top : top / 2) * _scaled->linesize[plane];
        _band->linesize[plane] = _scaled->linesize[plane];
    }
    view(*_bandPixels, AV_PIX_FMT_BGR0);
    // `bits` gives the image memory of its own if something still shares it, so the pointer is
    // fetched anew for each band.
    _bandPixels->data[0] = _image.bits();
    _bandPixels->linesize[0] = static_cast<int>(_image.bytesPerLine());
    _colours.convert(*_band, *_bandPixels);
    // Cuts off the line added to an odd height: of 101 lines, the band at 38 shows 63.
    painter.drawImage(area.topLeft() + QPoint(0, top), _image,
                      QRect(0, 0, area.width(), std::min(height, area.height() - top)));
}

}  // namespace aulivo
