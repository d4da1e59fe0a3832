/*
 * Moves a holder node along one axis, first with the finger and then by itself. The phase goes
 * from Rest to Held in scrollStart, to Gliding on release, and back to Rest in finish. While
 * gliding, step runs on every frame and either springs to a goal, springs back from past an end,
 * or lets the speed fade. Offsets run from _lowest, which is zero or negative, up to 0. Listeners
 * hear begun, moved and ended; after dispose the public calls do nothing to the holder.
 */
#include "runtime/kit/TouchScroller.h"

#include <cmath>

#include "runtime/time/Clock.h"
#include "runtime/time/Schedule.h"

namespace aulivo {
namespace {

constexpr double pullResistance = 0.5;    // the content's share of the finger's way past an end
// After this time a free glide has about 37 percent of its speed left; one that starts at 1 pixel
// a millisecond runs roughly 325 pixels.
constexpr double slowdownMs = 325;        // in which a glide loses most of its speed
constexpr double returnRate = 0.015;      // a millisecond; the way back from past an end
constexpr double goalRate = 0.007;        // the way to a chosen place
constexpr double restingVelocity = 0.02;  // pixels a millisecond
constexpr double velocityWindowMs = 100;  // the last part of the finger's way tells its speed

}  // namespace

TouchScroller::TouchScroller(std::shared_ptr<Node> holder, double contentWidth, double contentHeight, double panelWidth,
                             double panelHeight, Axis axis, double bounce, bool stopsAtEnds)
    : _holder(std::move(holder)),
      _axis(axis),
      _lowest(lowestOffset(contentWidth, contentHeight, panelWidth, panelHeight)),
      _bounce(bounce),
      _stopsAtEnds(stopsAtEnds)
{
}

void TouchScroller::initialize()
{
    EventSource::initialize();
    returnFromBeyondEnd();
}

void TouchScroller::resize(double contentWidth, double contentHeight, double panelWidth, double panelHeight)
{
    _lowest = lowestOffset(contentWidth, contentHeight, panelWidth, panelHeight);
    // A goal chosen for the old size might now lie past an end.
    if (_goal)
        _goal = std::clamp(*_goal, _lowest, 0.0);
    // A held or gliding content is left alone, since the next move or step reckons with the new
    // end anyway.
    if (_holder && _phase == Phase::Rest)
        returnFromBeyondEnd();
}

/// The content may have shrunk, or the last scroller been disposed, while it was pulled past an end.
void TouchScroller::returnFromBeyondEnd()
{
    if (beyondEnd(offset()) != 0)
        glide();
}

void TouchScroller::scrollStart(double pointer)
{
    if (!_holder)
        return;
    // A glide under way is finished first, so listeners hear its ended before the new begun.
    stop();
    const double beyond = beyondEnd(offset());
    _grabbedFrom = offset();
    // Undoes the pull resistance, so that content caught past an end does not jump. At 20 pixels
    // past the top the finger's way counts as 40, and scrollMove halves that to 20 again.
    _grabbedAt = pointer - (offset() - beyond + beyond / pullResistance);
    _samples = {{clock::now(), pointer}};
    _phase = Phase::Held;
    _wasReported = true;
    dispatchEvent(begun);
}

void TouchScroller::scrollMove(double pointer)
{
    if (!_holder)
        return;
    if (_phase != Phase::Held)
        scrollStart(pointer);  // made in the middle of a drag
    const double now = clock::now();
    // Old samples would mix an earlier part of the drag into the release speed.
    std::erase_if(_samples, [&](const Sample& sample) { return sample.at < now - velocityWindowMs; });
    _samples.push_back({now, pointer});
    const double wanted = pointer - _grabbedAt;
    const double beyond = beyondEnd(wanted);
    // Up to the end the content follows the finger fully; past it, by the resisted share or not at
    // all.
    setOffset(wanted - beyond + (_stopsAtEnds ? 0 : beyond * pullResistance));
    dispatchEvent(moved);
}

void TouchScroller::scrollEnd(double pointer)
{
    if (!_holder)
        return;
    if (_phase != Phase::Held)
        scrollStart(pointer);
    _velocity = releasedVelocity();
    if (_step > 0) {
        // A spring aimed at offset + velocity / goalRate slows down evenly without overshooting.
        // From -120 at -0.7 pixels a millisecond that is -220, which a step of 80 rounds to -240.
        const double runningOut = offset() + _velocity / goalRate;
        glideTo(std::round(runningOut / _step) * _step);
    } else if (std::abs(_velocity) < restingVelocity && beyondEnd(offset()) == 0) {
        // A slow release within the ends needs no glide, so the movement is over at once.
        finish();
    } else {
        glide();
    }
}

void TouchScroller::takeBack()
{
    if (!_holder)
        return;
    if (_phase != Phase::Held)
        _grabbedFrom = offset();  // made in the middle of a drag
    // The finger's speed must not act on the way back.
    _velocity = 0;
    glideTo(_step > 0 ? std::round(_grabbedFrom / _step) * _step : _grabbedFrom);
}

void TouchScroller::glideTo(double offset)
{
    if (!_holder)
        return;
    // The velocity is kept, so a glide that gets a new goal turns towards it without a jerk.
    _goal = std::clamp(offset, _lowest, 0.0);
    glide();
}

void TouchScroller::stop()
{
    if (_phase != Phase::Rest)
        finish();
}

void TouchScroller::dispose()
{
    // Comes first, so that ended goes out and the frame listener is removed while the holder is
    // still there.
    stop();
    _holder = nullptr;
}

void TouchScroller::glide()
{
    _phase = Phase::Gliding;
    _position = offset();
    // Content already pulled farther than the bounce may start from there; otherwise the first
    // step would snap it to the limit.
    _pullLimit = std::max(_bounce, std::abs(beyondEnd(_position)));
    _lastStep = clock::now();
    Schedule::instance().addEventListener(Schedule::enterFrame, {this, &TouchScroller::step});
}

void TouchScroller::step()
{
    if (_phase != Phase::Gliding)
        return;
    // A glide that no finger began reports begun with its first step, and finish sends ended only
    // after a begun.
    if (!std::exchange(_wasReported, true))
        dispatchEvent(begun);
    const double now = clock::now();
    const double passed = now - std::exchange(_lastStep, now);

    // The holder sits on whole pixels and _position does not, so rounding alone explains half a
    // pixel at most.
    if (std::abs(offset() - _position) >= 1)
        _position = offset();  // somebody else moved the content
    if (_goal) {
        springTo(*_goal, goalRate, passed);
    } else if (const double beyond = beyondEnd(_position); beyond != 0) {
        // Subtracting the excess gives the nearer end as the goal.
        springTo(_position - beyond, returnRate, passed);
    } else {
        _velocity *= std::exp(-passed / slowdownMs);
        _position += _velocity * passed;
    }

    const double beyond = beyondEnd(_position);
    const double limit = _stopsAtEnds ? 0 : _pullLimit;
    if (std::abs(beyond) > limit) {
        // Cuts the excess to the limit on its own side: with a limit of 30, content at -50 past
        // the end moves 20 back.
        _position += std::copysign(limit, beyond) - beyond;
        _velocity = 0;
    }
    // Within the ends a free glide has nothing left to cover, so there only its speed decides when
    // it finishes.
    const double left = _goal ? _position - *_goal : beyondEnd(_position);
    const bool isThere = std::abs(left) < 0.5;
    if (isThere)
        _position -= left;
    setOffset(_position);
    dispatchEvent(moved);
    // A listener of moved may have stopped or grabbed the content, so the phase is checked again.
    if (isThere && std::abs(_velocity) < restingVelocity && _phase == Phase::Gliding)
        finish();
}

/// A spring that brings the content to its goal without swinging.
void TouchScroller::springTo(double goal, double rate, double passedMs)
{
    // Solves a critically damped spring exactly for the time passed, so the path does not depend
    // on the frame rate. At rest 100 pixels from the goal with rate 0.007, 100 ms leave (100 + 70)
    // * 0.497, about 84 pixels.
    const double distance = _position - goal;
    const double pull = _velocity + rate * distance;
    const double fading = std::exp(-rate * passedMs);
    _velocity = (_velocity - rate * pull * passedMs) * fading;
    _position = goal + (distance + pull * passedMs) * fading;
}

void TouchScroller::finish()
{
    // The state is reset before ended goes out, so that a listener can start a new movement from
    // it.
    _phase = Phase::Rest;
    _goal.reset();
    _velocity = 0;
    Schedule::instance().removeEventListener(Schedule::enterFrame, {this, &TouchScroller::step});
    if (std::exchange(_wasReported, false))
        dispatchEvent(ended);
}

double TouchScroller::lowestOffset(double contentWidth, double contentHeight, double panelWidth,
                                   double panelHeight) const
{
    // A panel of 200 with content of 500 gives -300; content that fits gives 0 and cannot move.
    return std::min(0.0, _axis == Axis::Vertical ? panelHeight - contentHeight : panelWidth - contentWidth);
}

double TouchScroller::offset() const
{
    return _axis == Axis::Vertical ? _holder->y() : _holder->x();
}

void TouchScroller::setOffset(double offset)
{
    if (_axis == Axis::Vertical)
        _holder->setY(std::round(offset));
    else
        _holder->setX(std::round(offset));
}

double TouchScroller::beyondEnd(double offset) const
{
    // Signed excess, 0 within the ends: with _lowest at -300, an offset of 20 gives 20 and -310
    // gives -10.
    return offset - std::clamp(offset, _lowest, 0.0);
}

double TouchScroller::releasedVelocity() const
{
    const double now = clock::now();
    // Filtered once more, because a finger that rests sends no moves to sweep out its old samples.
    const auto first =
        std::ranges::find_if(_samples, [&](const Sample& sample) { return sample.at >= now - velocityWindowMs; });
    if (first == _samples.end() || _samples.back().at <= first->at)
        return 0;
    // Divides by the time up to now, not up to the last sample, so a pause before letting go
    // lowers the speed: 30 pixels since a sample 60 ms ago give 0.5.
    return (_samples.back().pointer - first->pointer) / (now - first->at);
}

}  // namespace aulivo
