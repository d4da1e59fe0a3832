/*
 * Picks the picture form, size and rate to ask of a camera. choose() walks through the forms that
 * the camera offers, passes over those missing from the table, has sizes() and fastestRate()
 * complete the others, and keeps the best by isBetter(). The camera is only questioned here, never
 * set. Its lists are read by raising an index until it says no.
 */
#include "runtime/media/cameras/CameraFormat.h"

#include <linux/videodev2.h>

#include <QSizeF>
#include <cmath>

#include "runtime/media/cameras/CameraFile.h"
#include "runtime/media/capture/CaptureDevices.h"

namespace aulivo {
namespace {

constexpr std::pair<std::uint32_t, AVPixelFormat> forms[] = {
    {V4L2_PIX_FMT_MJPEG, CameraFormat::jpeg},   {V4L2_PIX_FMT_JPEG, CameraFormat::jpeg},
    {V4L2_PIX_FMT_YUYV, AV_PIX_FMT_YUYV422},    {V4L2_PIX_FMT_YVYU, AV_PIX_FMT_YVYU422},
    {V4L2_PIX_FMT_UYVY, AV_PIX_FMT_UYVY422},    {V4L2_PIX_FMT_YUV420, AV_PIX_FMT_YUV420P},
    {V4L2_PIX_FMT_YUV422P, AV_PIX_FMT_YUV422P}, {V4L2_PIX_FMT_NV12, AV_PIX_FMT_NV12},
    {V4L2_PIX_FMT_NV21, AV_PIX_FMT_NV21},       {V4L2_PIX_FMT_GREY, AV_PIX_FMT_GRAY8},
    {V4L2_PIX_FMT_Y16, AV_PIX_FMT_GRAY16LE},    {V4L2_PIX_FMT_RGB24, AV_PIX_FMT_RGB24},
    {V4L2_PIX_FMT_BGR24, AV_PIX_FMT_BGR24},     {V4L2_PIX_FMT_RGB32, AV_PIX_FMT_0RGB},
    {V4L2_PIX_FMT_XRGB32, AV_PIX_FMT_0RGB},     {V4L2_PIX_FMT_ARGB32, AV_PIX_FMT_0RGB},
    {V4L2_PIX_FMT_BGR32, AV_PIX_FMT_BGR0},      {V4L2_PIX_FMT_XBGR32, AV_PIX_FMT_BGR0},
    {V4L2_PIX_FMT_ABGR32, AV_PIX_FMT_BGR0},
};

/// All that the camera sees, in square pixels.
QSizeF viewOf(const CameraFile& camera)
{
    v4l2_cropcap view{.type = V4L2_BUF_TYPE_VIDEO_CAPTURE};
    const bool isKnown = camera.ask(VIDIOC_CROPCAP, view);
    // Only the proportion counts. The aspect is height to width, hence the crossed factors: 720 by
    // 576 at 54/59 gives 42480 by 31104, about 1.37 to 1.
    const QSizeF size(static_cast<double>(view.defrect.width) * view.pixelaspect.denominator,
                      static_cast<double>(view.defrect.height) * view.pixelaspect.numerator);
    return isKnown && !size.isEmpty() ? size : QSizeF(4, 3);
}

int sideWithin(std::uint32_t least, std::uint32_t most, std::uint32_t step, double wanted)
{
    // Rounds up to the next step: from 32 in steps of 16, 650 becomes 32 + 39 * 16 = 656. A step
    // of 0 counts as 1, and a wish below the least gives the least.
    const double steps = std::ceil((wanted - least) / std::max(step, 1U));
    return static_cast<int>(std::clamp<double>(least + steps * std::max(step, 1U), least, most));
}

/// Cameras that name a range stretch all that they see to any size in it.
QSize sizeWithin(const v4l2_frmsize_stepwise& range, const QSizeF& view, const CameraMode& mode)
{
    const QSizeF largest(range.max_width, range.max_height);
    // Covers the wished size in the camera's own proportions: 640 by 480 from a 16:9 view asks for
    // about 853 by 480. When the range ends at 800 by 600 that doesn't fit, and the largest 16:9
    // size within it is taken, 800 by 450.
    QSizeF size = view.scaled(mode.width, mode.height, Qt::KeepAspectRatioByExpanding);
    if (size.boundedTo(largest) != size)
        size = view.scaled(largest, Qt::KeepAspectRatio);
    return {sideWithin(range.min_width, range.max_width, range.step_width, size.width()),
            sideWithin(range.min_height, range.max_height, range.step_height, size.height())};
}

std::vector<QSize> sizes(const CameraFile& camera, std::uint32_t form, const CameraMode& mode)
{
    std::vector<QSize> all;
    v4l2_frmsizeenum size{.pixel_format = form};
    for (; camera.ask(VIDIOC_ENUM_FRAMESIZES, size); ++size.index) {
        // A range comes as a single entry, so there is nothing more to list.
        if (size.type != V4L2_FRMSIZE_TYPE_DISCRETE)
            return {sizeWithin(size.stepwise, viewOf(camera), mode)};
        all.emplace_back(size.discrete.width, size.discrete.height);
    }
    // For cameras that list no sizes: any even one.
    constexpr v4l2_frmsize_stepwise any{2, 4096, 2, 2, 4096, 2};
    return all.empty() ? std::vector{sizeWithin(any, viewOf(camera), mode)} : all;
}

double fastestRate(const CameraFile& camera, std::uint32_t form, QSize size)
{
    const auto rate = [](const v4l2_fract& seconds) {
        return seconds.numerator > 0 ? static_cast<double>(seconds.denominator) / seconds.numerator : 0;
    };
    double fastest = 0;
    v4l2_frmivalenum time{.pixel_format = form,
                          .width = static_cast<std::uint32_t>(size.width()),
                          .height = static_cast<std::uint32_t>(size.height())};
    for (; camera.ask(VIDIOC_ENUM_FRAMEINTERVALS, time); ++time.index) {
        // Times are seconds per picture, so the shortest gives the highest rate: 1/30 makes 30.
        if (time.type != V4L2_FRMIVAL_TYPE_DISCRETE)
            return rate(time.stepwise.min);
        fastest = std::max(fastest, rate(time.discrete));
    }
    return fastest;
}

// Size comes first, then rate, then thrift. With 640 by 480 at 30 wished, 1280 by 720 at 30 beats
// 640 by 480 at 15, yet loses to 640 by 480 at 60, whose rate counts as 30 too. An unknown rate
// counts as the one wished.
bool isBetter(const CameraFormat& one, const CameraFormat& other, const CameraMode& mode)
{
    const auto area = [](const CameraFormat& format) { return format.size.width() * format.size.height(); };
    const auto isLargeEnough = [&](const CameraFormat& format) {
        return format.size.width() >= mode.width && format.size.height() >= mode.height;
    };
    const auto usefulRate = [&](const CameraFormat& format) {
        return format.framesPerSecond == 0 ? mode.framesPerSecond
                                           : std::min(format.framesPerSecond, mode.framesPerSecond);
    };
    if (isLargeEnough(one) != isLargeEnough(other))
        return isLargeEnough(one);
    if (!isLargeEnough(one))
        return area(one) > area(other);
    if (usefulRate(one) != usefulRate(other))
        return usefulRate(one) > usefulRate(other);
    return area(one) < area(other);
}

}  // namespace

std::optional<AVPixelFormat> CameraFormat::pixelFormat(std::uint32_t form)
{
    const auto* known = std::ranges::find(forms, form, &std::pair<std::uint32_t, AVPixelFormat>::first);
    // For JPEG this is an optional that holds AV_PIX_FMT_NONE, which is not the same as an empty
    // one.
    return known == std::end(forms) ? std::nullopt : std::optional(known->second);
}

std::optional<CameraFormat> CameraFormat::choose(const CameraFile& camera, const CameraMode& mode)
{
    std::optional<CameraFormat> best;
    v4l2_fmtdesc offer{.type = V4L2_BUF_TYPE_VIDEO_CAPTURE};
    for (; camera.ask(VIDIOC_ENUM_FMT, offer); ++offer.index) {
        const std::uint32_t form = offer.pixelformat;
        if (!pixelFormat(form))
            continue;
        for (const QSize size : sizes(camera, form, mode)) {
            const CameraFormat format{form, size, fastestRate(camera, form, size)};
            if (!best || isBetter(format, *best, mode))
                best = format;
        }
    }
    return best;
}

}  // namespace aulivo
