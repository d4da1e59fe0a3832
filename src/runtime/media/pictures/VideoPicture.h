#pragma once

#include <QSize>

#include "runtime/media/codecs/FFmpeg.h"

namespace aulivo {

/// One picture as it came out of a decoder or camera, in that one's own colour form. Never changes, so threads may
/// share it.
class VideoPicture {
public:
    explicit VideoPicture(ffmpeg::Frame frame) : _frame(std::move(frame)) {}

    [[nodiscard]] QSize size() const { return {_frame->width, _frame->height}; }
    [[nodiscard]] const AVFrame& frame() const { return *_frame; }

private:
    ffmpeg::Frame _frame;
};

}  // namespace aulivo
