#include "runtime/input/HastyInput.h"

#include <algorithm>
#include <cmath>

#include "runtime/display/Stage.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/platform/Device.h"
#include "runtime/time/Clock.h"
#include "runtime/time/Schedule.h"

namespace aulivo {
namespace {

constexpr double surpriseMs = 500;
constexpr double quickMs = 400;
constexpr double stubbornMs = 1600;           // who still taps then means what is there by now
constexpr double samePlaceInches = 5 / 25.4;  // a finger doesn't come down twice on the same spot

const QStringList tapEvents{PointerEvent::release, PointerEvent::pressEnd, PointerEvent::click};  // a press may scroll

bool isSamePlace(QPointF one, QPointF other)
{
    const QPointF way = one - other;
    return std::hypot(way.x(), way.y()) < samePlaceInches * Device::current().dotsPerInch;
}

/// What a tap there would reach: the innermost that listens to it, whatever it is made of.
std::shared_ptr<Node> hearerAt(const Stage& stage, QPointF place)
{
    auto node = stage.nodeAt(place);
    const auto hears = [&](const QString& type) { return node->hasEventListener(type); };
    while (node && !std::ranges::any_of(tapEvents, hears))
        node = node->parent() ? share(node->parent()) : nullptr;
    return node;
}

}  // namespace

void HastyInput::surprisedBy(const std::shared_ptr<const Node>& window, bool isAnswerToBack)
{
    remember(std::make_shared<Surprise>(Surprise{.window = window, .uncovered = {}, .takesTaps = isAnswerToBack}));
}

void HastyInput::surprisedBy(const QRectF& uncovered)
{
    const bool isAnswer = _lastTap && !_lastTap->hearer.expired() && clock::now() - _lastTap->time < quickMs &&
                          uncovered.contains(_lastTap->place);
    if (isAnswer)  // the user has asked for it, and a server has agreed
        return;
    remember(std::make_shared<Surprise>(Surprise{.window = {}, .uncovered = uncovered}));
}

/// The half second begins once the user can see what has changed: with the next frame painted, however long that takes.
void HastyInput::remember(const std::shared_ptr<Surprise>& surprise)
{
    std::erase_if(_surprises, [](const auto& old) { return std::max(old->tapsFrom, old->keysFrom) <= clock::now(); });
    _surprises.push_back(surprise);
    const auto seen = [weak = std::weak_ptr(surprise)] {
        if (const auto present = weak.lock())
            present->tapsFrom = present->keysFrom = clock::now() + surpriseMs;
    };
    Schedule::instance().onNextFrame([seen] { Schedule::instance().onNextFrame(seen); });
}

bool HastyInput::isSurprising(const Node* target, QPointF place) const
{
    return std::ranges::any_of(_surprises, [&](const auto& surprise) {
        const auto window = surprise->window.lock();
        return !surprise->takesTaps && clock::now() < surprise->tapsFrom &&
               ((window && window->contains(target)) || surprise->uncovered.contains(place));
    });
}

bool HastyInput::acceptTap(const Stage& stage, QPointF place)
{
    const bool isQuick = _lastTap && clock::now() - _lastTap->time < quickMs && isSamePlace(place, _lastTap->place);
    if (!isQuick)
        _lastTap = Tap{};
    const bool isForOther =
        clock::now() < _lastTap->ownsTapsUntil && hearerAt(stage, _lastTap->place) != _lastTap->hearer.lock();
    const bool isSurprised = isSurprising(stage.nodeAt(place).get(), place);
    _lastTap->place = place;
    _lastTap->time = clock::now();
    if (isSurprised) {
        _lastTap->ownsTapsUntil = clock::now() + quickMs;  // for the second of two
    } else if (!isForOther) {
        _lastTap->hearer = hearerAt(stage, place);
        _lastTap->ownsTapsUntil = clock::now() + stubbornMs;
    }
    return !isSurprised && !isForOther;
}

bool HastyInput::leaveTap(QPointF place)
{
    if (_lastTap && isSamePlace(place, _lastTap->place))
        return false;
    _lastTap.reset();
    return true;
}

bool HastyInput::acceptKey(const Node& target, int keyCode)
{
    if (keyCode == KeyEvent::Back)  // refuses, and so does no harm
        return true;
    bool isHasty = false;
    for (const auto& surprise : _surprises) {
        const auto window = surprise->window.lock();
        if (!window || !window->contains(&target) || clock::now() >= surprise->keysFrom)
            continue;
        surprise->keysFrom = std::max(surprise->keysFrom, clock::now() + quickMs);
        isHasty = true;
    }
    return !isHasty;
}

}  // namespace aulivo
