#pragma once

#include <linux/videodev2.h>

#include <chrono>
#include <span>

#include "runtime/media/cameras/CameraFile.h"
#include "runtime/media/codecs/FFmpeg.h"

namespace aulivo {

struct CameraMode;

/// A camera at work. It can't be had while another program uses it, and ends when it is pulled out: both throw Error.
class CameraStream {
public:
    CameraStream(const QString& path, const CameraMode& mode);

    /// Goes on to the latest picture; false when it takes longer than this to come.
    [[nodiscard]] bool next(std::chrono::milliseconds longest);
    /// In the camera's own size and colours, and in its memory: to be used before the next one. None when it is
    /// damaged, as the first ones of some cameras are.
    [[nodiscard]] ffmpeg::Frame picture();

private:
    struct Unmap {
        std::size_t size = 0;
        void operator()(std::uint8_t* memory) const;
    };
    using Buffer = std::unique_ptr<std::uint8_t, Unmap>;

    void agreeOn(const CameraMode& mode);
    void shareMemory();
    void giveBack();
    [[nodiscard]] ffmpeg::Frame unpack(std::span<std::uint8_t> bytes);
    [[nodiscard]] ffmpeg::Frame wrap(std::span<std::uint8_t> bytes) const;

    CameraFile _camera;
    v4l2_pix_format _format{};
    AVPixelFormat _pixels = AV_PIX_FMT_NONE;
    ffmpeg::Codec _jpegDecoder;    // for cameras that pack their pictures
    std::vector<Buffer> _buffers;  // behind the camera, which isn't free while somebody has its memory
    std::optional<v4l2_buffer> _taken;
};

}  // namespace aulivo
