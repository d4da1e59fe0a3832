/*
 * Collects marks for what has changed and has the component drawn from the queue. The first mark
 * on stage queues it; off stage the marks wait until it enters. Drawing takes the marks away
 * first, so that new ones count for another round.
 */
#include "runtime/kit/Component.h"

#include <QScopeGuard>

#include "runtime/kit/DrawQueue.h"

namespace aulivo {

void Component::takeSize(double width, double height)
{
    if (width == _width && height == _height)
        return;
    _width = width;
    _height = height;
    layoutPropertyChanged();
    invalidate(Mark::size);
}

void Component::layoutPropertyChanged()
{
    insideChanged();
    outsideChanged();
}

void Component::setEnabled(bool enabled)
{
    if (enabled == _enabled)
        return;
    _enabled = enabled;
    // Remembered on the way off alone, so that enabling brings back input that was already
    // switched off before. The early return above keeps a second disabling from overwriting this
    // with false.
    if (!enabled) {
        _inputWhenEnabled = isPointerEnabled();
        _childrenInputWhenEnabled = arePointerChildrenEnabled();
    }
    setPointerEnabled(enabled && _inputWhenEnabled);
    setPointerChildrenEnabled(enabled && _childrenInputWhenEnabled);
    invalidate(Mark::state);
}

void Component::invalidate(const QString& mark)
{
    // Existing marks mean that it is queued already or will be on entering the stage.
    if (_marks.isEmpty() && stage())
        DrawQueue::add(share(this));
    if (!_marks.contains(mark))
        _marks.append(mark);
}

bool Component::isInvalid(const QString& mark) const
{
    // During a draw step the answer comes from the marks being worked off, not from those made
    // meanwhile.
    const QStringList& marks = _drawing.isEmpty() ? _marks : _drawing;
    return marks.contains(mark) || marks.contains(Mark::all);
}

void Component::drawNow()
{
    if (_marks.isEmpty())
        _marks.append(Mark::all);
    drawMarked();
}

void Component::drawMarked()
{
    if (_marks.isEmpty())
        return;
    // `draw` may call `drawNow` on the same component; the outer step's marks are put back once
    // the inner one ends.
    const QStringList interrupted = std::exchange(_drawing, std::exchange(_marks, {}));
    const auto restore = qScopeGuard([&] { _drawing = interrupted; });
    draw();
}

void Component::enteredStage()
{
    Node::enteredStage();
    if (!_marks.isEmpty())
        DrawQueue::add(share(this));
    onAdded();
}

}  // namespace aulivo
