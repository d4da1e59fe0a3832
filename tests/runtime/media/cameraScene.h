#pragma once

#include <gtest/gtest.h>

#include <QByteArray>
#include <QSize>
#include <vector>

#include "runtime/media/codecs/FFmpeg.h"

/// Something to be seen that gets brighter to the right and bluer to the bottom, as each kind of camera writes it down.
namespace aulivo::testing::cameraScene {

/// Plane by plane, block by block of pixels. The parts of their colours have their usual letters.
struct Form {
    struct Plane {
        QSize block;
        std::string parts;
    };

    std::uint32_t name;         ///< that the system has for it
    std::vector<Plane> planes;  ///< none for JPEG

    [[nodiscard]] std::string parts() const;
    [[nodiscard]] int lineFor(int width) const;  ///< in the first plane, in bytes, at least
};

[[nodiscard]] const std::vector<Form>& forms();
[[nodiscard]] QByteArray take(const Form& form, QSize size, int bytesPerLine);

/// Whether that is the middle of what a camera has taken in that size, and not stretched.
[[nodiscard]] ::testing::AssertionResult isMiddle(const AVFrame& picture, QSize taken, const Form& form);

}  // namespace aulivo::testing::cameraScene
