/*
 * Unpacks a received picture file on the picture thread and announces it once its pixels are
 * there. The file stays in body(), so unpackAgain() can restore released pixels without another
 * transfer.
 */
#include "runtime/http/PictureLoader.h"

#include "runtime/media/pictures/PictureThread.h"

namespace aulivo {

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
    _unpacked = {};
}

void PictureLoader::unpackAgain()
{
    // Does nothing while the pixels are still there or a job is underway, so repeated calls don't
    // queue the same work twice.
    if (!body().isEmpty() && picture().isNull() && !_unpacking)
        unpack(unpackedAgain);
}

void PictureLoader::unpack(const QString& news)
{
    _unpacking = std::make_shared<char>();
    const Callback<void(const PackedPicture::Unpacked&)> done(
        this, [this, news](const PackedPicture::Unpacked& unpacked) { take(unpacked, news); });
    PictureThread::run<PackedPicture::Unpacked>(
        _unpacking, [packed = PackedPicture(body(), _largest, box)] { return packed.unpack(); }, done);
}

void PictureLoader::take(const PackedPicture::Unpacked& unpacked, const QString& news)
{
    _unpacking.reset();
    _unpacked = unpacked;
    // No pixels means a refusal with the unpacker's fault, after a first or a repeated unpacking
    // alike.
    if (picture().isNull())
        refuse(unpacked.fault);
    else
        dispatchEvent(news);
}

}  // namespace aulivo
