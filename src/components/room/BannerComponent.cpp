/*
 * Loads a list of banner pictures and shows them in turn with a cross-fade. reload() starts the
 * loads, endLoad() drops failures and puts the rest to sleep, and after the last outcome
 * didLoadAll() shows the first banner. From then on a timer wakes the next picture, its awake
 * event starts the fade, and the end of the fade starts the timer again. _rotation holds whichever
 * timer is due, for the wait or for the fade, so resetting it halts the cycle at either stage.
 */
#include "components/room/BannerComponent.h"

#include "app/WebBrowserFactory.h"
#include "data/limits.h"
#include "runtime/display/FetchedPicture.h"
#include "runtime/event/ErrorEvent.h"
#include "runtime/http/HttpRequest.h"
#include "runtime/http/PictureLimits.h"
#include "runtime/http/RightOfWay.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/platform/Device.h"
#include "runtime/time/Clock.h"
#include "runtime/tween/Tween.h"
#include "runtime/value/Numbers.h"

namespace aulivo {
namespace {

constexpr int MINUTE_MS = 60000;
constexpr double FADE_SECONDS = 1;

/// Each may have an equal part of what all may take together, and is never larger than the screen, however that is
/// held.
PictureLimits limitsOfEach(std::size_t count)
{
    const QSize screen = Device::current().screen;
    const int side = std::max(screen.width(), screen.height());
    // With four banners each gets a quarter of the common bytes, unless the general limit for a
    // picture is lower. The count is at least 1, as this is called from within the loop over the
    // banners.
    return {.size = {side, side},
            .bytes = std::min<qint64>(HttpLimits::picture.bytes, limits::bannerBytes / static_cast<qint64>(count))};
}

/// An address of its own, so that nobody on the way answers with an old picture.
QString freshAddress(const QString& file)
{
    // A file "a.png" becomes "a.png?time=1000" at 1000 ms, and "a.png?w=1" becomes
    // "a.png?w=1&time=1000".
    return file + (file.contains(u'?') ? u"&time="_s : u"?time="_s) + numbers::toText(std::floor(clock::epochMs()));
}

void fade(const std::shared_ptr<Node>& banner, double alpha)
{
    Tween{.alpha = alpha, .seconds = FADE_SECONDS, .easing = easing::easeInOutCubic}.run(banner);
}

}  // namespace

void BannerComponent::initialize()
{
    QZContainer::initialize();
    setBackground(0x333333);
    _imageContainer = make<QZContainer>();
    _imageContainer->containment = Containment::Uncontained;
    _imageContainer->setBackgroundVisible(false);
    addChild(_imageContainer);
    addEventListener(PointerEvent::click, {this, &BannerComponent::open});
    reload();
}

void BannerComponent::destroy()
{
    _rotation.reset();
    for (const Banner& banner : _banners)
        Tween::stop(banner.picture.get());
    _loading.clear();
    removeAllChildren();
    QZContainer::destroy();
}

// Loading

void BannerComponent::reload()
{
    _rotation.reset();
    for (const Banner& banner : _banners) {
        Tween::stop(banner.picture.get());
        // An old picture that still finishes or wakes must not reach handlers that now work on the
        // new list.
        banner.picture->removeEventListenersOf(this);
    }
    _imageContainer->removeAllChildren();
    _banners.clear();
    _loading.clear();
    _currentBannerNumber = 0;
    _rotationDuration = bannerRotationDuration();

    const Value banners = bannerImageURL();
    // What exceeds the limit is left out before the bytes are shared, so the shares are based on
    // the banners really loaded.
    const auto some = banners.items().first(std::min<std::size_t>(banners.items().size(), limits::banners));
    for (const Value& banner : some)
        load(banner, limitsOfEach(some.size()));
}

void BannerComponent::load(const Value& banner, const PictureLimits& limits)
{
    const auto picture = make<FetchedPicture>(limits);
    // A plain pointer, used for comparison: a shared one in the listeners would let the picture
    // keep itself alive.
    const auto* const key = picture.get();
    picture->addEventListener(u"complete"_s, {this, [this, key] { endLoad(key, false); }});
    picture->addEventListener({ErrorEvent::ioError, ErrorEvent::securityError},
                              {this, [this, key] { endLoad(key, true); }});
    picture->addEventListener(FetchedPicture::awake, {this, [this, key] { awoke(key); }});
    // Listed in both places before load(), because endLoad() looks there. A missing or empty url
    // becomes an empty link, which open() passes over.
    _banners.push_back({picture, banner["url"].truth() ? banner["url"].toText() : QString()});
    _loading.push_back(key);
    picture->setUrgency(Urgency::Aside);
    picture->load({.url = freshAddress(banner["file"].toText())});
}

void BannerComponent::endLoad(const FetchedPicture* picture, bool hasFailed)
{
    // Counts one outcome per picture. A second event, or one after destroy() has cleared the list,
    // finds nothing to erase and ends here.
    if (std::erase(_loading, picture) == 0)
        return;
    const auto banner = std::ranges::find(_banners, picture, [](const Banner& one) { return one.picture.get(); });
    if (hasFailed)
        _banners.erase(banner);
    else
        banner->picture->rest();  // until its turn comes: only what is seen takes the memory of its pixels
    if (_loading.empty())
        didLoadAll();
}

// Runs once no load is pending, even if all have failed: then nothing is added, but the event
// still goes out and length() is 0.
void BannerComponent::didLoadAll()
{
    for (const Banner& banner : _banners) {
        const bool isShown = &banner == &_banners.front();
        banner.picture->setVisible(isShown);
        banner.picture->setAlpha(isShown ? 1 : 0);
        _imageContainer->addChild(banner.picture);
        if (isShown)
            banner.picture->wake();
    }
    // A single banner stays without a timer, so fading never has the same picture as old and next.
    if (_banners.size() > 1)
        startChangeBanner();
    dispatchEvent(BANNERS_LOAD_COMPLETE);
}

// The rotation

void BannerComponent::startChangeBanner()
{
    // One shot per banner, started again after each fade. A duration of 0.5 minutes gives 30,000
    // ms.
    _rotation = make<Timer>(_rotationDuration * MINUTE_MS, 1);
    _rotation->addEventListener(Timer::timer, {this, &BannerComponent::changeBanner});
    _rotation->start();
}

void BannerComponent::changeBanner()
{
    // After the last banner comes the first: with three banners and number 2 shown, (2 + 1) % 3 is
    // 0. The fade waits for the picture to be awake, so nothing blank fades in.
    _banners[(_currentBannerNumber + 1) % _banners.size()].picture->wake();
}

void BannerComponent::awoke(const FetchedPicture* picture)
{
    // Fits again, since fit() passes over a picture as long as its natural size is empty.
    fit();
    // The first banner is already the current one when it wakes, so it needs no fade.
    if (picture != _banners[_currentBannerNumber].picture.get())
        fadeToNext();
}

void BannerComponent::fadeToNext()
{
    const std::size_t nextNumber = (_currentBannerNumber + 1) % _banners.size();
    const auto old = _banners[_currentBannerNumber].picture;
    const auto next = _banners[nextNumber].picture;
    next->setVisible(true);
    fade(old, 0);
    fade(next, 1);
    // Lasts as long as the fade, 1000 ms, and takes the place of the timer that woke the picture.
    // The listener's copies keep both pictures alive until it has run.
    _rotation = make<Timer>(FADE_SECONDS * 1000, 1);
    _rotation->addEventListener(Timer::timer, {this, [=, this] {
                                                   old->setVisible(false);
                                                   old->rest();
                                                   // The number moves on after the fade, so a tap
                                                   // during it still opens the old banner's link.
                                                   _currentBannerNumber = nextNumber;
                                                   startChangeBanner();
                                               }});
    _rotation->start();
}

void BannerComponent::open()
{
    if (_banners.empty())
        return;
    if (const QString& link = _banners[_currentBannerNumber].clickURL; !link.isEmpty())
        WebBrowserFactory::show(link);
}

// The place

void BannerComponent::layout()
{
    QZContainer::layout();
    if (_imageContainer)
        fit();
}

/// Wholly visible, as large as that allows.
void BannerComponent::fit()
{
    _imageContainer->setSize(width(), height());
    for (const Banner& banner : _banners) {
        const QSizeF natural = banner.picture->naturalSize();
        if (natural.isEmpty())
            continue;
        // A picture of 200 x 100 in a place of 300 x 300 becomes 300 x 150 and starts at y = 75.
        const QSizeF size = natural.scaled(width(), height(), Qt::KeepAspectRatio);
        banner.picture->setWidth(size.width());
        banner.picture->setHeight(size.height());
        banner.picture->setPosition((width() - size.width()) / 2, (height() - size.height()) / 2);
    }
}

}  // namespace aulivo
