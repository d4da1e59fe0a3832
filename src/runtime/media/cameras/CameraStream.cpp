/*
 * Takes pictures from a camera through Video4Linux, in memory that the driver and this process
 * share. The constructor agrees on a format, maps the buffers and starts the stream. After that
 * next() waits and keeps just the newest filled buffer, and picture() turns it into a frame,
 * either by unpacking JPEG or by pointing straight into the buffer. _taken is the buffer that the
 * driver lacks meanwhile; it has to go back before it can be filled again.
 */
#include "runtime/media/cameras/CameraStream.h"

#include <poll.h>
#include <sys/mman.h>

#include <cerrno>

#include "runtime/media/cameras/CameraFormat.h"
#include "runtime/media/capture/CaptureDevices.h"
#include "runtime/object/Error.h"

extern "C" {
#include <libavutil/imgutils.h>
}

namespace aulivo {

CameraStream::CameraStream(const QString& path, const CameraMode& mode) : _camera(path)
{
    // The buffers get their size from the format, and streaming needs the buffers, hence this
    // order.
    agreeOn(mode);
    shareMemory();
    int kind = V4L2_BUF_TYPE_VIDEO_CAPTURE;
    _camera.order(VIDIOC_STREAMON, kind);
}

void CameraStream::agreeOn(const CameraMode& mode)
{
    const auto wanted = CameraFormat::choose(_camera, mode).value_or(CameraFormat());
    v4l2_format format{.type = V4L2_BUF_TYPE_VIDEO_CAPTURE};
    format.fmt.pix.width = wanted.size.width();
    format.fmt.pix.height = wanted.size.height();
    format.fmt.pix.pixelformat = wanted.form;
    _camera.order(VIDIOC_S_FMT, format);
    // The driver may change what it was asked for and writes its own choice back, so all that
    // follows goes by the answer.
    _format = format.fmt.pix;
    const auto pixels = CameraFormat::pixelFormat(_format.pixelformat);
    if (!pixels)
        throw Error(u"a camera sends pictures that nobody can read"_s);
    _pixels = *pixels;
    if (_pixels == CameraFormat::jpeg)
        _jpegDecoder =
            ffmpeg::openDecoder(AV_CODEC_ID_MJPEG, {}, [](AVCodecContext& codec) { codec.thread_count = 1; });

    v4l2_streamparm rate{.type = V4L2_BUF_TYPE_VIDEO_CAPTURE};
    // Time per frame is a fraction of a second: 7.5 pictures a second become 1000/7500.
    constexpr int precision = 1000;
    rate.parm.capture.timeperframe = {precision, static_cast<std::uint32_t>(wanted.framesPerSecond * precision)};
    if (wanted.framesPerSecond > 0)
        std::ignore = _camera.ask(VIDIOC_S_PARM, rate);  // some have just one
}

void CameraStream::shareMemory()
{
    v4l2_requestbuffers wanted{.count = 4, .type = V4L2_BUF_TYPE_VIDEO_CAPTURE, .memory = V4L2_MEMORY_MMAP};
    _camera.order(VIDIOC_REQBUFS, wanted);
    // By now count holds what the driver granted, perhaps not four. Buffers are appended in the
    // order of their index, which is how picture() finds the memory of _taken.
    for (std::uint32_t index = 0; index < wanted.count; ++index) {
        v4l2_buffer buffer{.index = index, .type = V4L2_BUF_TYPE_VIDEO_CAPTURE, .memory = V4L2_MEMORY_MMAP};
        _camera.order(VIDIOC_QUERYBUF, buffer);
        void* memory =
            ::mmap(nullptr, buffer.length, PROT_READ | PROT_WRITE, MAP_SHARED, _camera.number(), buffer.m.offset);
        if (memory == MAP_FAILED)
            _camera.fail();
        _buffers.emplace_back(static_cast<std::uint8_t*>(memory), Unmap{buffer.length});
        _camera.order(VIDIOC_QBUF, buffer);
    }
}

void CameraStream::Unmap::operator()(std::uint8_t* memory) const
{
    ::munmap(memory, size);
}

void CameraStream::giveBack()
{
    if (_taken)
        _camera.order(VIDIOC_QBUF, *_taken);
    _taken.reset();
}

bool CameraStream::next(std::chrono::milliseconds longest)
{
    giveBack();
    pollfd news{.fd = _camera.number(), .events = POLLIN};
    ::poll(&news, 1, static_cast<int>(longest.count()));
    // Empties the queue: of three filled buffers, two go straight back and the last stays. EAGAIN
    // means that none is left, also after a wait that ran out, so the result of poll isn't needed.
    for (;;) {
        v4l2_buffer buffer{.type = V4L2_BUF_TYPE_VIDEO_CAPTURE, .memory = V4L2_MEMORY_MMAP};
        if (!_camera.ask(VIDIOC_DQBUF, buffer)) {
            if (errno != EAGAIN)
                _camera.fail();
            return _taken.has_value();
        }
        giveBack();
        _taken = buffer;
    }
}

ffmpeg::Frame CameraStream::picture()
{
    // Needs a next() that returned true, otherwise _taken is empty.
    const Buffer& buffer = _buffers[_taken->index];
    const std::span bytes(buffer.get(), std::min<std::size_t>(_taken->bytesused, buffer.get_deleter().size));
    if (_taken->flags & V4L2_BUF_FLAG_ERROR)
        return {};
    return _jpegDecoder ? unpack(bytes) : wrap(bytes);
}

ffmpeg::Frame CameraStream::unpack(std::span<std::uint8_t> bytes)
{
    const auto packet = ffmpeg::makePacket();
    packet->data = bytes.data();
    packet->size = static_cast<int>(bytes.size());
    auto frame = ffmpeg::makeFrame();
    avcodec_send_packet(_jpegDecoder.get(), packet.get());
    const bool isWhole = avcodec_receive_frame(_jpegDecoder.get(), frame.get()) >= 0;
    return isWhole ? std::move(frame) : nullptr;
}

ffmpeg::Frame CameraStream::wrap(std::span<std::uint8_t> bytes) const
{
    auto frame = ffmpeg::makeFrame();
    const auto width = static_cast<int>(_format.width);
    frame->format = _pixels;
    frame->width = width;
    frame->height = static_cast<int>(_format.height);
    const int packedLine = av_image_get_linesize(_pixels, width, 0);
    const int line = std::max(static_cast<int>(_format.bytesperline), packedLine);
    // For YUV420P 640 wide with 704 bytes a line, this counts 704 pixels, so the colour planes get
    // 352 bytes a line.
    av_image_fill_linesizes(frame->linesize, _pixels, width * line / packedLine);  // some leave a gap after each line
    frame->linesize[0] = line;                                                     // perhaps no whole number of pixels
    const int size = av_image_fill_pointers(frame->data, _pixels, frame->height, bytes.data(), frame->linesize);
    // Too few bytes for all planes give no picture, rather than one that reads past its end.
    return size >= 0 && static_cast<std::size_t>(size) <= bytes.size() ? std::move(frame) : nullptr;
}

}  // namespace aulivo
