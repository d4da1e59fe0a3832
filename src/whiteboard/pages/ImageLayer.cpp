#include "whiteboard/pages/ImageLayer.h"

#include "runtime/display/FetchedPicture.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/http/HttpRequest.h"
#include "runtime/object/Singletons.h"
#include "whiteboard/drawing/PresentationSlideManager.h"
#include "whiteboard/drawing/WhiteboardViewport.h"
#include "whiteboard/pages/ImageLoadResultEvent.h"
#include "whiteboard/pages/SlidePlayers.h"
#include "whiteboard/pages/WhiteboardViewportErrorManager.h"

namespace aulivo {
namespace {

constexpr double patienceMs = 3000;

void report(WhiteboardViewportErrorEvent::ErrorType type, const ImageLayer& layer, const QString& text = u"(no code)"_s)
{
    WhiteboardViewportErrorManager::getInstance()->submitError(type, layer.url(), text);
}

}  // namespace

struct ImageLayer::Cache {
    std::vector<std::shared_ptr<ImageLayer>> layers;  // oldest first
    qsizetype maxMemoryUsage = 30 * 1024 * 1024;

    static Cache& instance()
    {
        return *Singletons::get<Cache>([] { return std::make_shared<Cache>(); });
    }

    /// Of those that are still on their way.
    void stop(bool (*isMeant)(const ImageLayer&))
    {
        for (const auto& layer : std::vector(layers)) {
            if (!layer->isLoaded() && isMeant(*layer))
                layer->dispose();
        }
    }

    /// After a layer has been taken off a board. What is still on one, or on its way, stays.
    void makeRoom(ImageLayer& unused)
    {
        if (memoryUsage() < maxMemoryUsage)
            return;
        if (unused.isLoaded())
            unused.dispose();
        const auto oldest =
            std::ranges::find_if(layers, [](const auto& layer) { return layer->isLoaded() && !layer->parent(); });
        if (layers.size() > 1 && oldest != layers.end())
            share(oldest->get())->dispose();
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
    const auto found = std::ranges::find(layers, url, &ImageLayer::url);
    const auto layer = found == layers.end() ? layers.emplace_back(make<ImageLayer>(url, isAs3)) : *found;
    layer->_isPreload = isPreload;
    if (layer->isLoaded())
        layer->handOver();
    return layer;
}

void ImageLayer::stopLoading()
{
    Cache::instance().stop([](const ImageLayer& /*layer*/) { return true; });
}

void ImageLayer::stopHanging()
{
    Cache::instance().stop([](const ImageLayer& layer) { return !layer._picture || !layer._picture->isArriving(); });
}

qsizetype ImageLayer::memoryUsage()
{
    qsizetype sum = 0;
    for (const auto& layer : Cache::instance().layers)
        sum += layer->_byteCount;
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
    return isLoaded() && (_slide || !_picture->naturalSize().isEmpty());
}

void ImageLayer::initialize()
{
    addEventListener(added, {this, &ImageLayer::putUp});
    addEventListener(removed, {this, &ImageLayer::takenOff});
    if (!url().contains(u".swf"_s)) {
        _picture = make<FetchedPicture>();
        expect(_picture);
        _picture->addEventListener(
            FetchedPicture::awake,
            {this, [this] { dispatchEvent(make<ImageLoadResultEvent>(ImageLoadResultEvent::DID_SUCCESS_LOAD)); }});
        _picture->load({url()});
    } else if ((_slide = SlidePlayers::current()->open(url(), _isAs3))) {
        expect(_slide);
    } else {
        Schedule::instance().after(0, Callback<void()>(this, [this] { fail(); }));
        return;
    }
    _patience = make<Timer>(patienceMs, 1);
    _patience->addEventListener(Timer::timer,
                                {this, [this] { report(WhiteboardViewportErrorEvent::IMAGE_SLOW, *this); }});
    _patience->start();
}

void ImageLayer::contentCame()
{
    _patience->stop();
    const qsizetype byteCount = _slide ? _slide->totalBytes() : _picture->totalBytes();
    if (byteCount == 0 || childAt(0)->bounds().isEmpty()) {
        report(WhiteboardViewportErrorEvent::IMAGE_UNUSABLE, *this);
        fail();
        return;
    }
    _byteCount = byteCount;
    handOver();
    fit();
    if (_picture && !parent())
        _picture->rest();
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
    _patience->stop();
    report(WhiteboardViewportErrorEvent::IMAGE_FAILED, *this, error.text());
    fail();
}

void ImageLayer::fail()
{
    dispose();
    dispatchEvent(make<ImageLoadResultEvent>(ImageLoadResultEvent::DID_ERROR_LOAD));
}

/// The next one who wants this picture fetches it anew.
void ImageLayer::dispose()
{
    _byteCount = 0;
    if (const auto content = childAt(0))
        removeChild(content.get());
    std::erase(Cache::instance().layers, share(this));
}

void ImageLayer::handOver() const
{
    if (!_isPreload)
        PresentationSlideManager::getInstance()->changeSlideObject(_slide);
}

// Events of what it holds pass here, too

void ImageLayer::putUp(const Event& event)
{
    if (event.target().get() == this && _picture && isLoaded())
        _picture->wake();
}

void ImageLayer::takenOff(const Event& event)
{
    if (event.target().get() != this)
        return;
    if (_picture && isLoaded())
        _picture->rest();
    Cache::instance().makeRoom(*this);
}

}  // namespace aulivo
