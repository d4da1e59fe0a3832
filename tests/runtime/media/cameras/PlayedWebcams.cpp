/*
 * Plays V4L2 webcams to the whole program by defining ioctl() and mmap() in front of the system's
 * own. putIn() makes a named pipe and enters it in a table by its inode; calls on a file with such
 * an inode are answered from the table, all others are passed on. takePicture() writes a byte into
 * the pipe, which makes it readable for whoever polls it, and VIDIOC_DQBUF takes that byte out and
 * draws a picture into a mapped buffer. One mutex guards the table and the state of its cameras.
 */
#include "runtime/media/cameras/PlayedWebcams.h"

#include <dlfcn.h>
#include <fcntl.h>
#include <linux/videodev2.h>
#include <sys/ioctl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <QBuffer>
#include <QFile>
#include <QImage>
#include <array>
#include <cerrno>
#include <cstdarg>
#include <cstring>
#include <mutex>

#include "runtime/object/Error.h"

namespace aulivo::testing {
namespace {

/// Its file is a pipe. Each byte in there is a picture that it has taken.
struct Plugged {
    PlayedWebcams::Webcam webcam;
    int pipe = -1;
    // The entry outlives the pulling out, so that files still open are answered with ENODEV.
    bool isPluggedIn = true;
    bool isOn = false;
    v4l2_pix_format format{};
    // Set by mmap() and filled by lendPicture(), under the index that VIDIOC_QUERYBUF has turned
    // into an offset.
    std::array<std::uint8_t*, 4> buffers{};
    std::array<bool, 4> isWaiting{};  // to be filled
};

// Not recursive: whoever holds it must not call ioctl() or map a file through the functions below.
std::mutex mutex;
// An open file and a path both lead to the inode. As each entry keeps its pipe open, no new file
// can get the same inode while the entry exists.
std::map<ino_t, Plugged> all;

/// Of the camera whose file that is; none for all other files.
Plugged* find(int file)
{
    struct stat found{};
    // Inodes are unique only within one file system, so whatever is no pipe is ruled out before
    // the search. The caller must hold the mutex, also for as long as it uses the result.
    if (all.empty() || ::fstat(file, &found) != 0 || !S_ISFIFO(found.st_mode))
        return nullptr;
    const auto camera = all.find(found.st_ino);
    return camera == all.end() ? nullptr : &camera->second;
}

int refuse(int reason)
{
    errno = reason;
    return -1;
}

QByteArray draw(const Plugged& camera)
{
    const QSize size(static_cast<int>(camera.format.width), static_cast<int>(camera.format.height));
    if (!camera.webcam.picture.isEmpty())
        return camera.webcam.picture;
    if (camera.webcam.form != V4L2_PIX_FMT_MJPEG) {
        // Four bytes for two pixels, where webcams that name a range have the second and the
        // fourth swapped. At 640x480 they are repeated 153,600 times, which makes 614,400 bytes,
        // just the image size that VIDIOC_S_FMT has announced.
        const QByteArray twoPixels = camera.webcam.namesRange ? "\x50\xc8\x50\x5a"_ba : "\x50\x5a\x50\xc8"_ba;
        return twoPixels.repeated(size.width() * size.height() / 2);
    }
    QByteArray picture;
    QBuffer buffer(&picture);
    QImage image(size, QImage::Format_RGB32);
    image.fill(Qt::white);
    image.save(&buffer, "JPG");
    return picture;
}

int lendPicture(Plugged& camera, v4l2_buffer& buffer)
{
    char picture = 0;
    // The lowest waiting index is taken, not the one queued first. This comes before the read, so
    // that a picture is not used up when there is no buffer for it.
    const auto* free = std::ranges::find(camera.isWaiting, true);
    if (!camera.isOn || free == camera.isWaiting.end())
        return refuse(EINVAL);
    // The pipe does not block, so an empty one fails at once, as a camera does that has no new
    // picture yet.
    if (::read(camera.pipe, &picture, 1) != 1)
        return refuse(EAGAIN);
    buffer.index = free - camera.isWaiting.begin();
    // From here on the buffer is the caller's, until VIDIOC_QBUF hands it back.
    camera.isWaiting[buffer.index] = false;
    const QByteArray bytes = draw(camera);
    buffer.bytesused = bytes.size();
    std::memcpy(camera.buffers[buffer.index], bytes.data(), bytes.size());
    return 0;
}

int nameSize(const PlayedWebcams::Webcam& webcam, v4l2_frmsizeenum& size)
{
    // The caller counts the index up until it is refused, which ends the list.
    if (size.index >= webcam.sizes.size())
        return refuse(EINVAL);
    const auto width = static_cast<std::uint32_t>(webcam.sizes[size.index].width());
    const auto height = static_cast<std::uint32_t>(webcam.sizes[size.index].height());
    size.type = webcam.namesRange ? V4L2_FRMSIZE_TYPE_STEPWISE : V4L2_FRMSIZE_TYPE_DISCRETE;
    // The least, the most and the step, first for the width and then for the height: 640x480
    // stands for 48 to 640 and 32 to 480, both in steps of 4.
    if (webcam.namesRange)
        size.stepwise = {48, width, 4, 32, height, 4};
    else
        size.discrete = {width, height};
    return 0;
}

int answer(Plugged& camera, unsigned long question, void* terms)
{
    switch (question) {
    case VIDIOC_QUERYCAP: {
        auto& abilities = *static_cast<v4l2_capability*>(terms);
        // Clearing it also ends the name with a zero.
        abilities = {};
        const QByteArray name = camera.webcam.name.toUtf8();
        std::memcpy(abilities.card, name.data(), name.size());
        const bool isCompanion = camera.webcam.kind == PlayedWebcams::Kind::Companion;
        abilities.device_caps = V4L2_CAP_STREAMING | (isCompanion ? V4L2_CAP_META_CAPTURE : V4L2_CAP_VIDEO_CAPTURE);
        if (camera.webcam.kind == PlayedWebcams::Kind::BuiltIn)
            abilities.device_caps |= V4L2_CAP_IO_MC;
        return 0;
    }
    case VIDIOC_ENUM_FMT: {
        auto& format = *static_cast<v4l2_fmtdesc*>(terms);
        format.pixelformat = camera.webcam.form;
        return format.index == 0 ? 0 : refuse(EINVAL);
    }
    case VIDIOC_ENUM_FRAMESIZES: return nameSize(camera.webcam, *static_cast<v4l2_frmsizeenum*>(terms));
    case VIDIOC_ENUM_FRAMEINTERVALS: {
        if (camera.webcam.rates != PlayedWebcams::Rates::OfEachSize)
            return refuse(ENOTTY);
        auto& time = *static_cast<v4l2_frmivalenum*>(terms);
        time.type = camera.webcam.namesRange ? V4L2_FRMIVAL_TYPE_CONTINUOUS : V4L2_FRMIVAL_TYPE_DISCRETE;
        // Larger pictures come more slowly: 9,216,000 pixels per second carry 30 pictures of
        // 640x480. If not even one fits, or no limit is set, the usual rate holds.
        const int carried = camera.webcam.pixelsPerSecond / static_cast<int>(time.width * time.height);
        const std::uint32_t rate = carried > 0 ? carried : PlayedWebcams::picturesPerSecond;
        time.stepwise = {{1, rate}, {1, 1}, {1, 1}};  // begins as the other kind does
        return time.index == 0 ? 0 : refuse(EINVAL);
    }
    case VIDIOC_G_PARM: {
        const bool isKnown = camera.webcam.rates == PlayedWebcams::Rates::Present;
        auto& time = static_cast<v4l2_streamparm*>(terms)->parm.capture.timeperframe;
        // 0/0 is the answer of a camera that does not know its rate.
        time = isKnown ? v4l2_fract{1, PlayedWebcams::picturesPerSecond} : v4l2_fract{};
        return 0;
    }
    case VIDIOC_S_FMT: {
        auto& format = static_cast<v4l2_format*>(terms)->fmt.pix;
        // The size asked for is accepted as it is, and size() reports it later. Only the line and
        // image lengths are the camera's own.
        format.bytesperline = camera.webcam.bytesPerLine;
        const auto drawn = static_cast<std::uint32_t>(camera.webcam.picture.size());
        format.sizeimage = drawn > 0 ? drawn : format.width * format.height * 2;
        camera.format = format;
        return 0;
    }
    case VIDIOC_REQBUFS: return 0;
    case VIDIOC_QUERYBUF: {
        auto& buffer = *static_cast<v4l2_buffer*>(terms);
        buffer.length = camera.format.sizeimage;
        // No real place, just the index in whole pages, since mmap() takes only multiples of a
        // page: with pages of 4096 bytes, buffer 2 is at 8192, and mmap() divides that back to 2.
        buffer.m.offset = buffer.index * static_cast<std::uint32_t>(::getpagesize());
        return 0;
    }
    case VIDIOC_QBUF: camera.isWaiting[static_cast<v4l2_buffer*>(terms)->index] = true; return 0;
    case VIDIOC_DQBUF: return lendPicture(camera, *static_cast<v4l2_buffer*>(terms));
    case VIDIOC_STREAMON: camera.isOn = true; return 0;
    default: return refuse(ENOTTY);
    }
}

/// The one that has been put in there last.
Plugged& plugged(const QString& path)
{
    struct stat found{};
    ::stat(QFile::encodeName(path).constData(), &found);
    // Throws std::out_of_range if no played camera is at that path, as after pullOut().
    return all.at(found.st_ino);
}

template <class Call>
Call* systems(const char* name)
{
    // RTLD_NEXT skips the definitions in here, which would otherwise call themselves forever.
    return reinterpret_cast<Call*>(::dlsym(RTLD_NEXT, name));
}

}  // namespace

PlayedWebcams::~PlayedWebcams()
{
    const std::scoped_lock lock(mutex);
    // The table is one for the whole program, so this ends the cameras of every PlayedWebcams.
    // Files that are still open count as ordinary pipes afterwards.
    for (const auto& [file, camera] : std::exchange(all, {}))
        ::close(camera.pipe);
}

void PlayedWebcams::putIn(const QString& file, const Webcam& webcam)
{
    const QByteArray path = QFile::encodeName(_folder.filePath(file));
    struct stat made{};
    if (::mkfifo(path.constData(), 0600) != 0 || ::stat(path.constData(), &made) != 0)
        throw Error("No camera can be played here.");
    const std::scoped_lock lock(mutex);
    // Open for both reading and writing, so that the opening waits for nobody and the pipe never
    // reports its end when others close it.
    all[made.st_ino] = {webcam, ::open(path.constData(), O_RDWR | O_NONBLOCK | O_CLOEXEC)};
}

void PlayedWebcams::pullOut(const QString& file)
{
    const std::scoped_lock lock(mutex);
    // Has to come before the removal, as the camera is found through its path.
    plugged(_folder.filePath(file)).isPluggedIn = false;
    QFile::remove(_folder.filePath(file));
}

void PlayedWebcams::takePicture(const QString& file)
{
    const std::scoped_lock lock(mutex);
    // Only the number of bytes counts, not their value; this one is the zero that ends the empty
    // string.
    std::ignore = ::write(plugged(_folder.filePath(file)).pipe, "", 1);
}

QSize PlayedWebcams::size(const QString& file) const
{
    const std::scoped_lock lock(mutex);
    const v4l2_pix_format format = plugged(_folder.filePath(file)).format;
    return {static_cast<int>(format.width), static_cast<int>(format.height)};
}

}  // namespace aulivo::testing

// These stand before the system's own, for the whole program.

extern "C" int ioctl(int file, unsigned long question, ...) noexcept
{
    using namespace aulivo::testing;
    va_list more;
    va_start(more, question);
    void* terms = va_arg(more, void*);
    va_end(more);
    {
        // The lock ends with this block, so that a system call that takes long does not hold up
        // the played cameras.
        const std::scoped_lock lock(mutex);
        if (Plugged* camera = find(file))
            return camera->isPluggedIn ? answer(*camera, question, terms) : refuse(ENODEV);
    }
    static const auto next = systems<decltype(ioctl)>("ioctl");
    return next(file, question, terms);
}

extern "C" void* mmap(void* address, std::size_t size, int rights, int flags, int file, off_t offset) noexcept
{
    using namespace aulivo::testing;
    static const auto next = systems<decltype(mmap)>("mmap");
    // Memory without a file is passed on without the lock.
    if (file >= 0) {
        const std::scoped_lock lock(mutex);
        if (Plugged* camera = find(file)) {
            const std::size_t page = ::getpagesize();
            // Rounds up to whole pages: with pages of 4096 bytes, 5000 bytes become 8192, and one
            // more page follows as the barrier.
            const std::size_t wholePages = (size + page - 1) / page * page;
            void* memory = next(address, wholePages + page, rights, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
            ::mprotect(static_cast<char*>(memory) + wholePages, page, PROT_NONE);  // a camera's memory ends sharply
            // There are four buffers. An offset beyond them makes at() throw, which ends the
            // program, as this function is noexcept.
            camera->buffers.at(offset / ::getpagesize()) = static_cast<std::uint8_t*>(memory);
            return memory;
        }
    }
    return next(address, size, rights, flags, file, offset);
}
