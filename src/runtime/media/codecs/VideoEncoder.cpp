/*
 * Encodes pictures as H.264 or H.263 video messages. The codec is opened at the first picture and
 * again whenever size or settings differ; for H.264 a header message with the decoder's
 * configuration then goes ahead of the pictures. That configuration is built from the extradata
 * which the codec fills in on opening, so open() has to come before addHeader().
 */
#include "runtime/media/codecs/VideoEncoder.h"

#include <QtEndian>
#include <algorithm>

#include "runtime/object/Error.h"

extern "C" {
#include <libavutil/opt.h>
}

namespace aulivo {
namespace {

void setQuality(AVCodecContext& codec, const VideoEncoding& encoding)
{
    // Quality 100 gives 0 and quality 1 gives 0.99. Quality 0 also gives 0, the finest, and leaves
    // it to the byte limit to hold the size down.
    const double coarseness = encoding.quality > 0 ? 1 - encoding.quality / 100.0 : 0;
    if (encoding.bytesPerSecond > 0) {
        codec.bit_rate = 8LL * encoding.bytesPerSecond;
        codec.rc_max_rate = codec.bit_rate;  // a line takes no more, not even for a second
        // At 15 pictures a second this is half a second, at one picture in two seconds it is two.
        // With 16384 bytes a second the rate is 131072 bits, and half a second of room makes a
        // buffer of 65536 bits.
        const double secondsOfRoom = std::max(0.5, 1 / encoding.framesPerSecond);  // for one picture at least
        codec.rc_buffer_size =
            static_cast<int>(std::min<double>(static_cast<double>(codec.bit_rate) * secondsOfRoom, INT_MAX));
        codec.bit_rate_tolerance = codec.rc_buffer_size / 2;
    }
    if (encoding.h264) {
        constexpr double finest = 18;
        constexpr double coarsest = 40;
        // Quality 50 gives 29. With a byte limit the bit rate set above governs instead.
        if (encoding.bytesPerSecond == 0)
            av_opt_set_double(codec.priv_data, "crf", finest + coarseness * (coarsest - finest), 0);
        return;
    }
    constexpr int finest = 2;
    constexpr int coarsest = 31;
    // Quality 50 gives 2 + 14 = 16, as the fraction is cut off. Under a byte limit the codec may
    // move between this and the coarsest; without one it is held at this value, which FFmpeg wants
    // in lambda units.
    const int wanted = finest + static_cast<int>(coarseness * (coarsest - finest));
    codec.qmin = wanted;
    codec.qmax = coarsest;
    if (encoding.bytesPerSecond == 0) {
        codec.flags |= AV_CODEC_FLAG_QSCALE;
        codec.global_quality = FF_QP2LAMBDA * wanted;
    }
}

void setH264(AVCodecContext& codec, const H264Settings& settings)
{
    // Puts the parameter sets into the extradata, where addHeader() looks for them.
    codec.flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    av_opt_set(codec.priv_data, "preset", "veryfast", 0);
    av_opt_set(codec.priv_data, "tune", "zerolatency", 0);
    av_opt_set(codec.priv_data, "profile", settings.profile.toUtf8().constData(), 0);
    av_opt_set(codec.priv_data, "level", settings.level.toUtf8().constData(), 0);
    // Units with their length in front, as messages hold them
    av_opt_set(codec.priv_data, "x264-params", "annexb=0", 0);
}

/// FFmpeg 7.1 ends the record with fields that are wrong for the baseline profile, and that nobody needs.
QByteArray withoutExtension(QByteArrayView record)
{
    // Each set has a two-byte length in front. With a first set of 20 bytes at 6, it ends at 28,
    // where the count of picture sets stands; a picture set of 4 bytes then begins with its length
    // at 29 and ends at 35, where the record is cut. This relies on there being one set of each
    // kind.
    const auto behindUnit = [&](qsizetype at) { return at + 2 + qFromBigEndian<std::uint16_t>(record.data() + at); };
    constexpr qsizetype sequence = 6;
    const qsizetype picture = behindUnit(sequence) + 1;
    return record.first(behindUnit(picture)).toByteArray();
}

/// The decoder's configuration record, made of the encoder's parameter sets.
QByteArray decoderConfiguration(QByteArrayView units)
{
    // A record begins with its version, 1. Units begin with the high byte of a four-byte length,
    // which is 0 for sets of ordinary size.
    if (units.startsWith('\1'))
        return withoutExtension(units);  // newer releases of FFmpeg make the record themselves
    enum UnitType { SequenceParameters = 7, PictureParameters = 8 };
    constexpr qsizetype lengthSize = 4;
    QByteArray sequence;
    QByteArray picture;
    while (units.size() > lengthSize) {
        // Cut to what is left, so that a length that says too much cannot lead past the end.
        const auto length = std::min<qsizetype>(qFromBigEndian<std::uint32_t>(units.data()), units.size() - lengthSize);
        const QByteArray unit = units.sliced(lengthSize, length).toByteArray();
        units = units.sliced(lengthSize + length);
        // The low five bits hold the type: 0x67 gives 7, 0x68 gives 8.
        const int type = unit.isEmpty() ? 0 : unit[0] & 0x1f;
        if (type == SequenceParameters)
            sequence = unit;
        else if (type == PictureParameters)
            picture = unit;
    }
    // Bytes 1 to 3, the profile and level, are copied into the record below.
    if (sequence.size() < 4)
        return {};
    const auto withLength = [](const QByteArray& unit) {
        return QByteArray{} + static_cast<char>(unit.size() >> 8) + static_cast<char>(unit.size()) + unit;
    };
    return '\1' + sequence.mid(1, 3) + '\xff' + '\xe1' + withLength(sequence) + '\1' + withLength(picture);
}

}  // namespace

std::vector<RtmpMessage> VideoEncoder::encode(const VideoPicture& picture, const VideoEncoding& encoding,
                                              std::uint32_t timestamp)
{
    std::vector<RtmpMessage> messages;
    const QSize size = picture.size();
    if (!_codec || encoding != _encoding || size != QSize(_codec->width, _codec->height)) {
        open(size, encoding);
        addHeader(messages, timestamp);
    }

    // The clone shares the pixels but has fields of its own, so number and type can be set while
    // the caller's picture stays as it is. Clearing the type lets the encoder choose its key
    // frames, whatever the picture was when it was decoded.
    const ffmpeg::Frame frame(av_frame_clone(&picture.frame()));
    frame->pts = _frameNumber++;
    frame->pict_type = AV_PICTURE_TYPE_NONE;
    if (avcodec_send_frame(_codec.get(), frame.get()) < 0)
        throw Error(u"cannot encode a picture of format %1"_s.arg(frame->format));
    while (avcodec_receive_packet(_codec.get(), _packet.get()) >= 0) {
        VideoTag tag;
        tag.codec = encoding.h264 ? VideoTag::Codec::H264 : VideoTag::Codec::H263;
        tag.isKeyFrame = _packet->flags & AV_PKT_FLAG_KEY;
        tag.data = QByteArrayView(_packet->data, _packet->size);
        // The tag only views the packet's bytes, so the body has to be made before the packet is
        // released.
        messages.push_back({RtmpMessage::Type::Video, 0, timestamp, tag.toBody()});
        av_packet_unref(_packet.get());
    }
    return messages;
}

void VideoEncoder::open(QSize size, const VideoEncoding& encoding)
{
    _codec = ffmpeg::makeEncoder(encoding.h264 ? AV_CODEC_ID_H264 : AV_CODEC_ID_FLV1);
    _encoding = encoding;
    _frameNumber = 0;
    _codec->width = size.width();
    _codec->height = size.height();
    _codec->pix_fmt = AV_PIX_FMT_YUV420P;
    _codec->framerate = av_d2q(encoding.framesPerSecond, 1000);
    // One unit is one picture, which is why frames are simply numbered: at 15 a second, number 30
    // stands at two seconds.
    _codec->time_base = av_inv_q(_codec->framerate);
    _codec->gop_size = encoding.keyFrameInterval;
    _codec->max_b_frames = 0;
    _codec->thread_count = 1;
    setQuality(*_codec, encoding);
    if (encoding.h264)
        setH264(*_codec, *encoding.h264);
    ffmpeg::openEncoder(_codec);
}

void VideoEncoder::addHeader(std::vector<RtmpMessage>& messages, std::uint32_t timestamp) const
{
    if (!_encoding.h264)
        return;
    const QByteArray configuration = decoderConfiguration({_codec->extradata, _codec->extradata_size});
    VideoTag tag;
    tag.codec = VideoTag::Codec::H264;
    tag.content = VideoTag::Content::Header;
    tag.isKeyFrame = true;
    tag.data = configuration;
    messages.push_back({RtmpMessage::Type::Video, 0, timestamp, tag.toBody()});
}

}  // namespace aulivo
