/*
 * Converts size and pixel format with FFmpeg's scaler. toImage() and toFrame() prepare the target
 * and hand it to convert(), which describes the wanted conversion in full and sets up a new scaler
 * only if that differs from the last one. Pictures of one kind in a row thus share a scaler, while
 * two kinds in turn rebuild it each time. Scaler and description are kept without a lock, so one
 * converter must not be used by two threads at once.
 */
#include "runtime/media/pictures/PictureConverter.h"

#include "runtime/object/Error.h"

extern "C" {
#include <libavutil/opt.h>
}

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
    // The range may be told by the field or by the format's name alone, so either will do.
    return frame.color_range == AVCOL_RANGE_JPEG || withoutRange(frame.format) != frame.format;
}

/// On some processors the library turns two pixels at a time, and leaves out the last one of an odd line. Behind that
/// there is room for another.
bool isTurnedInPairs(const AVFrame& from, const AVFrame& to)
{
    const AVPixelFormat format = withoutRange(from.format);
    return to.format == AV_PIX_FMT_BGR0 && (format == AV_PIX_FMT_YUV420P || format == AV_PIX_FMT_YUV422P);
}

}  // namespace

ffmpeg::Frame PictureConverter::makeFrame(QSize size, AVPixelFormat format)
{
    auto frame = ffmpeg::makeFrame();
    frame->width = size.width();
    frame->height = size.height();
    frame->format = format;
    if (av_frame_get_buffer(frame.get(), 0) < 0)
        throw Error(u"no memory for a picture of %1 x %2"_s.arg(size.width()).arg(size.height()));
    return frame;
}

bool PictureConverter::isPlanar(const AVFrame& picture)
{
    return withoutRange(picture.format) == AV_PIX_FMT_YUV420P;
}

QImage PictureConverter::makeImage(QSize size)
{
    constexpr qsizetype block = 64;
    // Rounds up to whole blocks: a width of 101 takes 404 bytes and gets 448. One more block
    // follows the last line.
    const qsizetype stride = (size.width() * 4 + block - 1) / block * block;
    auto* memory = static_cast<uchar*>(av_malloc(static_cast<std::size_t>(stride * size.height() + block)));
    // The image takes over the memory and calls av_free on it when its last copy goes.
    return {memory, size.width(), size.height(), stride, QImage::Format_RGB32, av_free, memory};
}

QImage PictureConverter::toImage(const VideoPicture& picture)
{
    QImage image = makeImage(picture.size());
    const auto frame = ffmpeg::makeFrame();
    frame->width = image.width();
    frame->height = image.height();
    frame->format = AV_PIX_FMT_BGR0;
    // The frame borrows the image's memory and holds no reference to it, so freeing the frame
    // leaves the pixels alone.
    frame->data[0] = image.bits();
    frame->linesize[0] = static_cast<int>(image.bytesPerLine());
    convert(picture.frame(), *frame);
    return image;
}

ffmpeg::Frame PictureConverter::toFrame(const AVFrame& picture, QSize size, AVPixelFormat format, bool smooth,
                                        ffmpeg::Frame spare)
{
    // A spare that something else still refers to is not writable; filling it would change the
    // picture under the other holder, so a new frame is made.
    const bool fits = spare && size == QSize(spare->width, spare->height) && spare->format == format &&
                      av_frame_is_writable(spare.get());
    auto frame = fits ? std::move(spare) : makeFrame(size, format);
    frame->colorspace = picture.colorspace;
    // Has to be set before convert(), which reads the target's range. The range of the source is
    // kept, not changed.
    frame->color_range = hasFullRange(picture) ? AVCOL_RANGE_JPEG : AVCOL_RANGE_MPEG;
    convert(picture, *frame, smooth);
    return frame;
}

void PictureConverter::convert(const AVFrame& from, const AVFrame& to, bool smooth)
{
    // Both sides must be at least as large: 320 × 240 to 640 × 200 counts as shrinking.
    const bool grows = to.width >= from.width && to.height >= from.height;
    const int method = !smooth ? SWS_POINT : grows ? SWS_FAST_BILINEAR : SWS_BICUBIC;  // else thin strokes turn pale
    // Counting one more pixel on both sides, 102 for 101, keeps the scale at exactly one; with
    // different widths it would shift the picture. The extra pixel lands in the room behind the
    // line.
    const int spare = from.width == to.width && to.width % 2 == 1 && isTurnedInPairs(from, to) ? 1 : 0;
    // The library's own cache begins anew at every picture: it compares what was asked for with what it made of it.
    const Conversion wanted{
        from.width + spare,      from.height, withoutRange(from.format), to.width + spare,   to.height,
        withoutRange(to.format), method,      from.colorspace,           hasFullRange(from), hasFullRange(to)};
    if (wanted != _conversion) {
        // Stored first, since makeScaler() and setColours() both read it.
        _conversion = wanted;
        makeScaler();
        setColours();
    }
    sws_scale(_scaler.get(), from.data, from.linesize, 0, from.height, to.data, to.linesize);
}

void PictureConverter::makeScaler()
{
    const std::pair<const char*, int> options[] = {
        {"srcw", _conversion.fromWidth},         {"srch", _conversion.fromHeight},
        {"dstw", _conversion.toWidth},           {"dsth", _conversion.toHeight},
        {"src_format", _conversion.fromFormat},  {"dst_format", _conversion.toFormat},
        {"src_range", _conversion.hasFullRange}, {"dst_range", _conversion.getsFullRange},
        {"sws_flags", _conversion.method}};
    _scaler.reset(sws_alloc_context());
    for (const auto& [name, value] : options)
        av_opt_set_int(_scaler.get(), name, value, 0);
    if (sws_init_context(_scaler.get(), nullptr, nullptr) >= 0)
        return;
    // Forgets the failed conversion. Otherwise the next picture of this kind would match it and go
    // to a scaler that was not set up.
    const int format = std::exchange(_conversion, {}).fromFormat;
    throw Error(u"no way to convert pictures of format %1"_s.arg(format));
}

void PictureConverter::setColours()
{
    const int* own = sws_getCoefficients(_conversion.colorspace == AVCOL_SPC_BT709 ? SWS_CS_ITU709 : SWS_CS_DEFAULT);
    // Between YUV pictures both sides get the same coefficients, so colours stay as coded and at
    // most size and layout change. For other targets the source's coefficients matter, as they say
    // how to turn its colours.
    const bool keepsColours = _conversion.toFormat == AV_PIX_FMT_YUV420P;
    // Contrast and saturation are fixed-point numbers with 16 fraction bits, so this is 1.0; the 0
    // before them is the brightness.
    constexpr int unchanged = 1 << 16;
    sws_setColorspaceDetails(_scaler.get(), own, _conversion.hasFullRange,
                             keepsColours ? own : sws_getCoefficients(SWS_CS_DEFAULT),
                             keepsColours && _conversion.getsFullRange, 0, unchanged, unchanged);
}

}  // namespace aulivo
