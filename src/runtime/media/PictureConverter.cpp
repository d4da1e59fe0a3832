/*
 * Scales pictures and turns their colours with the FFmpeg library. toImage() goes through scale()
 * and then convert(), while toFrame() needs convert() alone and returns a frame of its own.
 * Scaling contexts, the scaled frame and the last image are kept between calls, so one converter
 * must not serve two threads at once.
 */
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
    // Either sign is enough: the range field, or a format that withoutRange() would change.
    return frame.color_range == AVCOL_RANGE_JPEG || withoutRange(frame.format) != frame.format;
}

ffmpeg::Frame makeFrame(QSize size, int format)
{
    auto frame = ffmpeg::makeFrame();
    frame->width = size.width();
    frame->height = size.height();
    frame->format = format;
    if (av_frame_get_buffer(frame.get(), 0) < 0)
        throw Error(u"no memory for a picture of %1 x %2"_qs.arg(size.width()).arg(size.height()));
    return frame;
}

/// Lines with room behind them: the library writes whole blocks of pixels.
QImage makeImage(QSize size)
{
    constexpr qsizetype block = 64;
    // Rounds up to whole blocks: 100 pixels take 400 bytes, and (400 + 63) / 64 * 64 makes 448.
    const qsizetype stride = (size.width() * 4 + block - 1) / block * block;
    auto* memory = static_cast<uchar*>(av_malloc(static_cast<std::size_t>(stride * size.height() + block)));
    // The image frees the memory through av_free when its last copy goes. If there was no memory,
    // it is a null image, which toImage() checks for.
    return {memory, size.width(), size.height(), stride, QImage::Format_RGB32, av_free, memory};
}

QSize sizeOf(const AVFrame& frame)
{
    return {frame.width, frame.height};
}

}  // namespace

QImage PictureConverter::toImage(const VideoPicture& picture, QSize size, bool smooth)
{
    // The memory of the last image serves again unless somebody still holds it.
    if (_image.size() != size || !_image.isDetached())
        _image = makeImage(size);
    if (_image.isNull())
        return {};

    // Both sides must grow or stay: 640 x 360 to 1280 x 180 counts as shrinking and gets the
    // slower, better method.
    const bool grows = size.width() >= picture.size().width() && size.height() >= picture.size().height();
    const int method = !smooth ? SWS_POINT : grows ? SWS_FAST_BILINEAR : SWS_BILINEAR;
    std::uint8_t* const planes[4] = {_image.bits()};
    const int strides[4] = {static_cast<int>(_image.bytesPerLine())};
    // Each step has its own context. With a shared one, the differing sizes and formats would have
    // it rebuilt twice for each picture.
    convert(_colours, scale(picture.frame(), size, method), {size, AV_PIX_FMT_BGR0, planes, strides}, method);
    return _image;
}

ffmpeg::Frame PictureConverter::toFrame(const AVFrame& picture, QSize size, AVPixelFormat format)
{
    auto frame = makeFrame(size, format);
    convert(_scaler, picture, {size, format, frame->data, frame->linesize}, SWS_BILINEAR);
    return frame;
}

/// The library is much faster at scaling first and turning colours afterwards than at both in one go.
const AVFrame& PictureConverter::scale(const AVFrame& picture, QSize size, int method)
{
    // Other formats pass unscaled, and toImage() then scales and turns colours in one go.
    if (sizeOf(picture) == size || withoutRange(picture.format) != AV_PIX_FMT_YUV420P)
        return picture;
    if (!_scaled || sizeOf(*_scaled) != size)
        _scaled = makeFrame(size, AV_PIX_FMT_YUV420P);
    // The next convert() reads matrix and range from this frame. The range must be stated, since
    // the plain format's name no longer tells it.
    _scaled->colorspace = picture.colorspace;
    _scaled->color_range = hasFullRange(picture) ? AVCOL_RANGE_JPEG : AVCOL_RANGE_MPEG;
    convert(_scaler, picture, {size, AV_PIX_FMT_YUV420P, _scaled->data, _scaled->linesize}, method);
    return *_scaled;
}

void PictureConverter::convert(ffmpeg::Scaler& scaler, const AVFrame& from, const Target& to, int method)
{
    // The library frees the old context or returns it, so release() must give up ownership first,
    // or it would be freed twice.
    scaler.reset(sws_getCachedContext(scaler.release(), from.width, from.height, withoutRange(from.format),
                                      to.size.width(), to.size.height(), to.format, method, nullptr, nullptr, nullptr));
    if (!scaler)
        throw Error(u"no way to convert pictures of format %1"_qs.arg(from.format));
    const int* colours = sws_getCoefficients(from.colorspace == AVCOL_SPC_BT709 ? SWS_CS_ITU709 : SWS_CS_DEFAULT);
    // Mere scaling keeps matrix and range as they were. A change of format goes to the default
    // matrix and limited range.
    const bool keepsColours = to.format == withoutRange(from.format);
    // 1.0 in 16.16 fixed point, for contrast and saturation.
    constexpr int unchanged = 1 << 16;
    sws_setColorspaceDetails(scaler.get(), colours, hasFullRange(from),
                             keepsColours ? colours : sws_getCoefficients(SWS_CS_DEFAULT),
                             keepsColours && hasFullRange(from), 0, unchanged, unchanged);
    sws_scale(scaler.get(), from.data, from.linesize, 0, from.height, to.planes, to.strides);
}

}  // namespace aulivo
