#include "runtime/media/PictureConverter.h"

#include "runtime/object/Error.h"

namespace aulivo {
namespace {

/// The library warns about formats that say "full range" by name; it wants to be told apart.
AVPixelFormat withoutRange(int format)
{
    switch (format) {
    case AV_PIX_FMT_YUVJ420P: return AV_PIX_FMT_YUV420P;
    case AV_PIX_FMT_YUVJ422P: return AV_PIX_FMT_YUV422P;
    case AV_PIX_FMT_YUVJ444P: return AV_PIX_FMT_YUV444P;
    default: return static_cast<AVPixelFormat>(format);
    }
}

bool hasFullRange(const AVFrame& frame)
{
    return frame.color_range == AVCOL_RANGE_JPEG || withoutRange(frame.format) != frame.format;
}

}  // namespace

QImage PictureConverter::toImage(const VideoPicture& picture, QSize size, bool smooth)
{
    // The memory of the last image serves again unless somebody still holds it.
    if (_image.size() != size || !_image.isDetached())
        _image = QImage(size, QImage::Format_RGB32);
    if (_image.isNull())
        return {};
    std::uint8_t* const planes[4] = {_image.bits()};
    const int strides[4] = {static_cast<int>(_image.bytesPerLine())};
    convert(picture.frame(), size, AV_PIX_FMT_BGR0, planes, strides, smooth ? SWS_FAST_BILINEAR : SWS_POINT);
    return _image;
}

ffmpeg::Frame PictureConverter::toFrame(const AVFrame& picture, QSize size, AVPixelFormat format)
{
    auto frame = ffmpeg::makeFrame();
    frame->width = size.width();
    frame->height = size.height();
    frame->format = format;
    if (av_frame_get_buffer(frame.get(), 0) < 0)
        throw Error(u"no memory for a picture of %1 x %2"_qs.arg(size.width()).arg(size.height()));
    convert(picture, size, format, frame->data, frame->linesize, SWS_BILINEAR);
    return frame;
}

void PictureConverter::convert(const AVFrame& from, QSize size, AVPixelFormat format, std::uint8_t* const planes[],
                               const int strides[], int method)
{
    _scaler.reset(sws_getCachedContext(_scaler.release(), from.width, from.height, withoutRange(from.format),
                                       size.width(), size.height(), format, method, nullptr, nullptr, nullptr));
    if (!_scaler)
        throw Error(u"no way to convert pictures of format %1"_qs.arg(from.format));
    const int* colours = sws_getCoefficients(from.colorspace == AVCOL_SPC_BT709 ? SWS_CS_ITU709 : SWS_CS_DEFAULT);
    constexpr int unchanged = 1 << 16;
    sws_setColorspaceDetails(_scaler.get(), colours, hasFullRange(from), sws_getCoefficients(SWS_CS_DEFAULT), 0, 0,
                             unchanged, unchanged);
    sws_scale(_scaler.get(), from.data, from.linesize, 0, from.height, planes, strides);
}

}  // namespace aulivo
