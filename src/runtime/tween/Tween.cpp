/*
 * Moves nodes by the clock, one step for each frame tick. Tween::run hands a copy of the tween to
 * the shared Movements, which keeps one Movement per run and first lets older movements of the
 * same node give up the properties they have in common. Stopping only marks a movement as over;
 * the next tick drops it from the list and, once the list is empty, stops listening for frames.
 */
#include "runtime/tween/Tween.h"

#include <algorithm>
#include <array>

#include "runtime/display/Node.h"
#include "runtime/object/Singletons.h"
#include "runtime/object/UncaughtErrors.h"
#include "runtime/time/Clock.h"
#include "runtime/time/Schedule.h"

namespace aulivo {
namespace {

// Ties a target of the tween to the node's getter and setter, so that the same loops serve all
// properties.
struct Property {
    std::optional<double> Tween::* target;
    double (*get)(const Node&);
    void (*set)(Node&, double);
};

// A property's position here is also its position in Movement::_from.
const std::array properties{
    Property{&Tween::x, [](const Node& node) { return node.x(); }, [](Node& node, double x) { node.setX(x); }},
    Property{&Tween::y, [](const Node& node) { return node.y(); }, [](Node& node, double y) { node.setY(y); }},
    Property{&Tween::width, [](const Node& node) { return node.width(); },
             [](Node& node, double width) { node.setWidth(width); }},
    Property{&Tween::height, [](const Node& node) { return node.height(); },
             [](Node& node, double height) { node.setHeight(height); }},
    Property{&Tween::alpha, [](const Node& node) { return node.alpha(); },
             [](Node& node, double alpha) { node.setAlpha(alpha); }},
};

/// One tween on its way with one node.
class Movement {
public:
    // _beginsAt reads the member _tween, as the parameter is moved from by then; this needs _tween
    // to be declared before _beginsAt.
    Movement(Tween tween, std::shared_ptr<Node> node)
        : _tween(std::move(tween)), _node(std::move(node)), _beginsAt(clock::now() + _tween.delaySeconds * 1000)
    {
    }

    [[nodiscard]] bool moves(const Node* node) const { return !_isOver && _node.get() == node; }
    [[nodiscard]] bool isOver() const { return _isOver; }
    void stop() { _isOver = true; }

    /// Leaves the properties of a newer tween of the same node to it.
    void giveWayTo(const Tween& newer)
    {
        // Runs when the newer tween is added, not when its delay ends: a property taken over
        // stands still until then.
        bool hasRest = false;
        for (const Property& property : properties) {
            auto& target = _tween.*property.target;
            if (target && newer.*property.target) {
                target.reset();
                _tween.onComplete = {};
            }
            hasRest |= target.has_value();
        }
        // Keeps a movement over that was stopped before, and ends one that has no property left.
        _isOver |= !hasRest;
    }

    void advance(double now)
    {
        if (_isOver || now < _beginsAt)
            return;
        if (!_hasBegun)
            begin();
        const double duration = _tween.seconds * 1000;
        // 500 ms into a tween of 2 seconds this is 0.25. A duration of zero goes straight to 1 and
        // is never divided by.
        const double time = now - _beginsAt < duration ? (now - _beginsAt) / duration : 1;
        // Asks _isOver before each property, in case a setter has led to a stop. The target is a
        // copy, so a take-over during the setter cannot empty it. The last step sets the exact
        // target, whatever the curve returns.
        for (size_t i = 0; i < properties.size() && !_isOver; ++i) {
            if (const auto target = _tween.*properties[i].target)
                properties[i].set(*_node, time < 1 ? _from[i] + (*target - _from[i]) * _tween.easing(time) : *target);
        }
        if (_isOver || time < 1)
            return;
        // Set before the call, so that the node no longer counts as moved by this tween when the
        // completion asks or starts another.
        _isOver = true;
        _tween.onComplete();
    }

private:
    void begin()
    {
        _hasBegun = true;
        for (size_t i = 0; i < properties.size(); ++i)
            _from[i] = properties[i].get(*_node);
    }

    Tween _tween;
    std::shared_ptr<Node> _node;
    double _beginsAt;
    std::array<double, properties.size()> _from{};
    bool _hasBegun = false;
    bool _isOver = false;
};

/// All that moves at present; hears frame ticks only while something does.
class Movements : public Object {
public:
    static std::shared_ptr<Movements> instance()
    {
        return Singletons::get<Movements>([] { return make<Movements>(); });
    }

    void add(const Tween& tween, const std::shared_ptr<Node>& node)
    {
        // Must come before the new movement is added, or that one would give way to itself.
        for (const auto& movement : _movements) {
            if (movement->moves(node.get()))
                movement->giveWayTo(tween);
        }
        _movements.push_back(std::make_shared<Movement>(tween, node));
        Schedule::instance().addEventListener(Schedule::enterFrame, {this, &Movements::advance});
    }

    void stop(const Node* node)
    {
        // A null node means all movements; only stopAll() passes it on.
        for (const auto& movement : _movements) {
            if (!node || movement->moves(node))
                movement->stop();
        }
    }

    [[nodiscard]] bool moves(const Node* node) const
    {
        return std::ranges::any_of(_movements, [&](const auto& movement) { return movement->moves(node); });
    }

private:
    void advance()
    {
        const double now = clock::now();
        // A copy: completions start and stop tweens.
        for (const auto& movement : std::vector(_movements))
            UncaughtErrors::guard([&] { movement->advance(now); });
        // Movements that a completion has added are in this list but not in the copy: they keep
        // the listener alive and take their first step on a later tick.
        std::erase_if(_movements, [](const auto& movement) { return movement->isOver(); });
        if (_movements.empty())
            Schedule::instance().removeEventListener(Schedule::enterFrame, {this, &Movements::advance});
    }

    std::vector<std::shared_ptr<Movement>> _movements;
};

}  // namespace

void Tween::run(const std::shared_ptr<Node>& node) const
{
    if (node)
        Movements::instance()->add(*this, node);
}

void Tween::stop(const Node* node)
{
    if (node)
        Movements::instance()->stop(node);
}

void Tween::stopAll()
{
    Movements::instance()->stop(nullptr);
}

bool Tween::isRunning(const Node* node)
{
    // Also true while the tween still waits for its delay.
    return Movements::instance()->moves(node);
}

}  // namespace aulivo
