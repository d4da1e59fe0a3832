/*
 * Fetches page pictures and slides, caches them by address and reports their progress as
 * ImageLoadResultEvents. getLayer() finds or creates a layer, and load() puts a FetchedPicture or
 * a slide player into it; contentCame() or contentFailed() ends the attempt. Putting a layer on a
 * board wakes its picture, taking it off lets the picture rest and may make the shared cache drop
 * layers. The timers run beside this: one reports slow loading, one announces long unpacking, one
 * repeats a failed fetch while the layer has a parent.
 */
#include "whiteboard/pages/ImageLayer.h"

#include "net/pauseAfterFailures.h"
#include "runtime/display/DevicePixels.h"
#include "runtime/display/FetchedPicture.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/http/HttpFault.h"
#include "runtime/http/HttpRequest.h"
#include "runtime/http/RightOfWay.h"
#include "runtime/object/Singletons.h"
#include "whiteboard/drawing/PresentationSlideManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/pages/ImageLoadResultEvent.h"
#include "whiteboard/pages/SlidePlayers.h"
#include "whiteboard/pages/WhiteboardViewportErrorManager.h"

namespace aulivo {
namespace {

void report(WhiteboardViewportErrorEvent::ErrorType type, const ImageLayer& layer, const QString& text = u"(no code)"_s)
{
    WhiteboardViewportErrorManager::getInstance()->submitError(type, layer.url(), text);
}

}  // namespace

// The list shares ownership: an erased layer lives on while a board or a caller still holds it.
struct ImageLayer::Cache {
    std::vector<std::shared_ptr<ImageLayer>> layers;  // oldest first
    std::weak_ptr<ImageLayer> next;                   // the one that was last fetched ahead of time
    qsizetype maxMemoryUsage = 30 * 1024 * 1024;

    static Cache& instance()
    {
        return *Singletons::get<Cache>([] { return std::make_shared<Cache>(); });
    }

    /// In place of the one that was expected before.
    void expect(const std::shared_ptr<ImageLayer>& layer)
    {
        const auto before = std::exchange(next, layer).lock();
        // A former candidate that is on a board by now keeps its urgency, as does one that is
        // expected again.
        if (before && before != layer && !before->parent())
            before->tellUrgency(Urgency::Forgone);
        if (!layer->parent())
            layer->tellUrgency(Urgency::Ahead);
    }

    /// After a layer has been taken off a board. What is still on one, or on its way, stays.
    void makeRoom(ImageLayer& unused)
    {
        // At most two layers leave per call: the one just taken off, then the oldest that has
        // bytes and no parent. The last entry of the list isn't taken by the second step.
        if (memoryUsage() < maxMemoryUsage)
            return;
        if (unused.keptBytes() > 0)
            std::erase(layers, share(&unused));
        const auto oldest =
            std::ranges::find_if(layers, [](const auto& layer) { return layer->keptBytes() > 0 && !layer->parent(); });
        if (layers.size() > 1 && oldest != layers.end())
            layers.erase(oldest);
    }
};

ImageLayer::ImageLayer(const QString& url, bool isAs3)
    : PageImage(url, {WhiteboardViewport::DEFAULT_WORKAREA_WIDTH, WhiteboardViewport::DEFAULT_WORKAREA_HEIGHT}),
      _isAs3(isAs3)
{
}

std::shared_ptr<ImageLayer> ImageLayer::getLayer(const QString& url, bool isAs3, bool isPreload)
{
    if (url.isEmpty())
        return nullptr;
    auto& layers = Cache::instance().layers;
    // The address alone is the key. A layer that is found keeps the isAs3 with which it was made.
    const auto found = std::ranges::find(layers, url, &ImageLayer::url);
    const auto layer = found == layers.end() ? layers.emplace_back(make<ImageLayer>(url, isAs3)) : *found;
    // Set on every call, so a layer first preloaded and then asked for by a page hands over its
    // slide, now or when it arrives.
    layer->_isPreload = isPreload;
    if (layer->isLoaded())
        layer->handOver();
    else if (layer->childCount() == 0)  // new, or it has failed
        layer->load();
    if (isPreload)
        Cache::instance().expect(layer);
    return layer;
}

std::shared_ptr<ImageLayer> ImageLayer::findResting(const QString& url)
{
    const auto& layers = Cache::instance().layers;
    const auto found = std::ranges::find(layers, url, &ImageLayer::url);
    return found != layers.end() && (*found)->isLoaded() && !(*found)->isThere() ? *found : nullptr;
}

void ImageLayer::stopLoading()
{
    // Loaded layers stay in the cache.
    std::erase_if(Cache::instance().layers, [](const auto& layer) { return !layer->isLoaded(); });
}

/// One that is still on its way may hang as well as any connection. One that comes slowly goes on coming.
void ImageLayer::renew()
{
    // Walks over a copy, because load() and fail() dispatch events whose listeners may change the
    // list.
    for (const auto& layer : std::vector(Cache::instance().layers)) {
        if (layer->isLoaded() || layer->_isUnusable || (layer->_picture && layer->_picture->isArriving()))
            continue;
        // Off a board, fail() only empties the layer and schedules no retry; the next getLayer()
        // finds it without a child and loads it.
        if (layer->parent())
            layer->load();
        else
            layer->fail(false);
    }
}

void ImageLayer::renewUnusable()
{
    for (const auto& layer : std::vector(Cache::instance().layers)) {
        if (layer->_isUnusable && layer->parent())
            layer->load();
    }
}

qsizetype ImageLayer::memoryUsage()
{
    qsizetype sum = 0;
    for (const auto& layer : Cache::instance().layers)
        sum += layer->keptBytes();
    return sum;
}

qsizetype ImageLayer::maxMemoryUsage()
{
    return Cache::instance().maxMemoryUsage;
}

void ImageLayer::setMaxMemoryUsage(qsizetype bytes)
{
    Cache::instance().maxMemoryUsage = bytes;
}

bool ImageLayer::isThere() const
{
    // A slide is there as soon as it is loaded. A picture also needs its natural size, which is
    // empty while it isn't unpacked.
    return isLoaded() && (_slide || !_picture->naturalSize().isEmpty());
}

void ImageLayer::initialize()
{
    addEventListener(added, {this, &ImageLayer::putUp});
    addEventListener(removed, {this, &ImageLayer::takenOff});
    // Slowness is only reported; the fetch goes on.
    _patience->addEventListener(Timer::timer,
                                {this, [this] { report(WhiteboardViewportErrorEvent::IMAGE_SLOW, *this); }});
    _longUnpacking->addEventListener(
        Timer::timer, {this, [this] { dispatchEvent(make<ImageLoadResultEvent>(ImageLoadResultEvent::WILL_LOAD)); }});
    _retry->addEventListener(Timer::timer, {this, &ImageLayer::load});
}

void ImageLayer::load()
{
    // Clears the old content and all three timers first, so that nothing from an earlier attempt
    // reaches this one.
    dropContent();
    _isUnusable = false;
    dispatchEvent(make<ImageLoadResultEvent>(ImageLoadResultEvent::WILL_LOAD));
    // ".swf" anywhere in the address chooses a slide.
    if (!url().contains(u".swf"_s)) {
        _picture = make<FetchedPicture>();
        // Urgency and size are told before the picture's load(), so that the fetch can start with
        // them.
        tellUrgency(parent() ? Urgency::Awaited : Urgency::Ahead);
        tellPlace();
        expect(_picture);
        _picture->addEventListener(FetchedPicture::awake, {this, &ImageLayer::unpackedAgain});
        _picture->load({url()});
    } else if ((_slide = SlidePlayers::current()->open(url(), _isAs3))) {
        expect(_slide);
    } else {
        // Put off to a later turn, so that the caller of getLayer() has the layer and can listen
        // before DID_ERROR_LOAD is dispatched.
        Schedule::instance().after(0, Callback<void()>(this, [this] { fail(true); }));
        return;
    }
    _patience->restart();
}

void ImageLayer::contentCame()
{
    _patience->stop();
    const qsizetype byteCount = _slide ? _slide->totalBytes() : _picture->totalBytes();
    // Zero bytes must not pass: isLoaded() is _byteCount > 0, and the layer would look as if it
    // were still on its way.
    if (byteCount == 0 || childAt(0)->bounds().isEmpty()) {
        report(WhiteboardViewportErrorEvent::IMAGE_UNUSABLE, *this);
        fail(true);
        return;
    }
    _byteCount = byteCount;
    _failures = 0;
    handOver();
    fit();
    // Comes after the bounds check and fit(). A picture fetched ahead gives up its pixels until
    // putUp() wakes it.
    if (_picture && !parent())
        _picture->rest();
    dispatchEvent(make<ImageLoadResultEvent>(ImageLoadResultEvent::DID_SUCCESS_LOAD));
}

void ImageLayer::unpackedAgain()
{
    _longUnpacking->stop();
    dispatchEvent(make<ImageLoadResultEvent>(ImageLoadResultEvent::DID_SUCCESS_LOAD));
}

void ImageLayer::fit()
{
    if (!_slide) {
        PageImage::fit();
        return;
    }
    _slide->setWidth(box().width());
    _slide->setHeight(box().height());
}

void ImageLayer::contentFailed(const ErrorEvent& error)
{
    report(WhiteboardViewportErrorEvent::IMAGE_FAILED, *this, error.text());
    // Only this fault rules out a retry; other failures are repeated while the layer is on a
    // board.
    fail(error.id() == HttpFault::Unusable);
}

void ImageLayer::fail(bool isUnusable)
{
    // Must precede the restart below, as it stops _retry. The first failure in a row asks for the
    // pause of 1, the second for that of 2.
    dropContent();
    _isUnusable = isUnusable;
    if (parent() && !isUnusable) {
        _retry->setDelay(pauseAfterFailures(++_failures));
        _retry->restart();
    }
    dispatchEvent(make<ImageLoadResultEvent>(ImageLoadResultEvent::DID_ERROR_LOAD));
}

/// It ends with this, and isn't heard any more if somebody else still holds it.
void ImageLayer::dropContent()
{
    _patience->stop();
    _longUnpacking->stop();
    _retry->stop();
    if (const auto content = childAt(0)) {
        content->removeEventListenersOf(this);
        removeChild(content.get());
    }
    _picture.reset();
    _slide.reset();
    _byteCount = 0;
}

void ImageLayer::handOver() const
{
    // For a picture _slide is null, and that is what the manager gets.
    if (!_isPreload)
        PresentationSlideManager::getInstance()->changeSlideObject(_slide);
}

// Events of what it holds pass here, too

void ImageLayer::putUp(const Event& event)
{
    // A slide needs no unpacking, so there is nothing to do for it here.
    if (event.target().get() != this || !_picture)
        return;
    tellPlace();
    tellUrgency(Urgency::Awaited);
    // One still on its way only gets its size and urgency; contentCame() does the rest.
    if (!isLoaded())
        return;
    _picture->wake();
    // Unpacking in 100 ms yields just DID_SUCCESS_LOAD. If it takes 700 ms, WILL_LOAD comes at 400
    // ms and the success after it.
    _longUnpacking->restart();
}

void ImageLayer::tellPlace()
{
    // A box of 1000 by 500 at 2 device pixels per unit asks for 2000 by 1000.
    if (parent() && parent()->stage())  // elsewhere nobody knows how large it will be seen
        _picture->willBeSeenIn(box() * DevicePixels::perUnitOf(*parent()));
}

void ImageLayer::tellUrgency(Urgency urgency)
{
    if (_picture)
        _picture->setUrgency(urgency);
}

qsizetype ImageLayer::keptBytes() const
{
    return _picture ? _picture->totalBytes() : _byteCount;
}

void ImageLayer::takenOff(const Event& event)
{
    if (event.target().get() != this)
        return;
    _longUnpacking->stop();
    _retry->stop();
    // Back on a board, failures are counted from 1 again.
    _failures = 0;
    tellUrgency(Urgency::Forgone);
    if (_picture && isLoaded())
        _picture->rest();
    // Stays last, since it may end the cache's hold on this very layer.
    Cache::instance().makeRoom(*this);
}

}  // namespace aulivo
