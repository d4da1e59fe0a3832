#include "runtime/display/StageWindow.h"

#include <QInputMethodEvent>
#include <QKeyEvent>
#include <QPainter>
#include <QPointer>

#include "runtime/input/KeyEvent.h"
#include "runtime/object/UncaughtErrors.h"
#include "runtime/platform/Device.h"
#include "runtime/time/Schedule.h"

namespace aulivo {
namespace {

constexpr int wheelStep = 120;  // eighths of a degree

/// The code that the client knows a key by.
int codeOf(const QKeyEvent& event)
{
    switch (event.key()) {
    case Qt::Key_Return:
    case Qt::Key_Enter: return KeyEvent::Enter;
    case Qt::Key_Escape:  // where there is no such key on a device's frame
    case Qt::Key_Back: return KeyEvent::Back;
    case Qt::Key_Menu: return KeyEvent::Menu;
    case Qt::Key_Search: return KeyEvent::Search;
    default: return event.key();
    }
}

/// On a played device the mouse is the finger.
SteadyPointer::Kind kindOf(const QMouseEvent& event)
{
    const bool isFinger = event.pointerType() == QPointingDevice::PointerType::Finger || Device::current().window;
    return isFinger ? SteadyPointer::Kind::Finger : SteadyPointer::Kind::Mouse;
}

}  // namespace

StageWindow::StageWindow(std::shared_ptr<Stage> stage) : _stage(std::move(stage))
{
    setAttribute(Qt::WA_OpaquePaintEvent);
    setAttribute(Qt::WA_InputMethodEnabled);
    setFocusPolicy(Qt::StrongFocus);
    setMouseTracking(true);
    resize(QSizeF(_stage->width(), _stage->height()).toSize());
    // All that changes until the next frame is painted with it
    _stage->onDirty = [window = QPointer<StageWindow>(this)] {
        Schedule::instance().onNextFrame([window] {
            if (window)
                window->update(window->_stage->takeDirtyRegion());
        });
    };
    _stage->showPointer = [window = QPointer<StageWindow>(this)](bool isShown) {
        if (window)
            window->setCursor(isShown ? Qt::ArrowCursor : Qt::BlankCursor);
    };
    (void)_stage->takeDirtyRegion();  // the first painting shows it all; what changes from now on is told
}

StageWindow::~StageWindow()
{
    _stage->onDirty = nullptr;
}

bool StageWindow::event(QEvent* event)
{
    bool result = false;
    UncaughtErrors::guard([&] { result = QWidget::event(event); });
    return result;
}

void StageWindow::paintEvent(QPaintEvent* event)
{
    QPainter painter(this);
    _stage->paint(painter, event->region(), Qt::white);
}

void StageWindow::resizeEvent(QResizeEvent* event)
{
    _stage->resize(event->size().width(), event->size().height());
}

void StageWindow::mouseMoveEvent(QMouseEvent* event)
{
    _stage->pointerMoved(event->position());
}

void StageWindow::mousePressEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton)
        _stage->pointerPressed(event->position(), kindOf(*event));
}

void StageWindow::mouseReleaseEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton)
        _stage->pointerReleased(event->position());
}

void StageWindow::leaveEvent(QEvent* /*event*/)
{
    _stage->pointerLeft();
}

void StageWindow::wheelEvent(QWheelEvent* event)
{
    _wheelRest += event->angleDelta().y();
    const int steps = _wheelRest / wheelStep;
    _wheelRest %= wheelStep;
    if (steps != 0)
        _stage->wheelTurned(event->position(), steps);
}

void StageWindow::keyPressEvent(QKeyEvent* event)
{
    if (_stage->keyPressed(codeOf(*event)))
        _stage->inputGiven(*event);
}

void StageWindow::keyReleaseEvent(QKeyEvent* event)
{
    if (!event->isAutoRepeat())
        _stage->keyReleased(codeOf(*event));
}

void StageWindow::inputMethodEvent(QInputMethodEvent* event)
{
    if (!_stage->inputGiven(*event))
        event->ignore();
}

QVariant StageWindow::inputMethodQuery(Qt::InputMethodQuery query) const
{
    QInputMethodQueryEvent event(query);
    if (_stage->inputGiven(event))
        return event.value(query);
    return query == Qt::ImEnabled ? QVariant(false) : QWidget::inputMethodQuery(query);
}

void StageWindow::closeEvent(QCloseEvent* event)
{
    QWidget::closeEvent(event);
    if (onClosed)
        onClosed();
}

}  // namespace aulivo
