#include "runtime/http/PictureLoader.h"

#include "runtime/media/WorkThread.h"
#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

class UnpackingThread final : public WorkThread {};

}  // namespace

PictureLoader::PictureLoader(const PictureLimits& limits)
    : HttpLoader({.silenceMs = HttpLimits::picture.silenceMs, .bytes = limits.bytes}), _largest(limits.size)
{
}

void PictureLoader::close()
{
    _exchange.abort();
    HttpLoader::close();
    releasePicture();
}

void PictureLoader::releasePicture()
{
    _unpacking.reset();
    _picture = {};
}

void PictureLoader::unpackAgain()
{
    if (!body().isEmpty() && _picture.isNull() && !_unpacking)
        unpack(unpackedAgain);
}

void PictureLoader::unpack(const QString& news)
{
    const PackedPicture packed(body(), _largest);
    if (!packed.takesLong()) {
        take(packed.unpack(), news);
        return;
    }
    _unpacking = std::make_shared<char>();
    const auto thread = Singletons::get<UnpackingThread>([] { return std::make_shared<UnpackingThread>(); });
    const Callback<void(const PackedPicture::Unpacked&)> done(
        this, [this, news](const PackedPicture::Unpacked& unpacked) { take(unpacked, news); });
    thread->run([&thread = *thread, packed, done, wanted = std::weak_ptr(_unpacking)] {
        if (wanted.expired())
            return;
        thread.reply([done, wanted, unpacked = packed.unpack()] {
            if (!wanted.expired())
                done(unpacked);
        });
    });
}

void PictureLoader::take(const PackedPicture::Unpacked& unpacked, const QString& news)
{
    _unpacking.reset();
    _picture = unpacked.picture;
    if (_picture.isNull())
        refuse(unpacked.fault);
    else
        dispatchEvent(news);
}

}  // namespace aulivo
