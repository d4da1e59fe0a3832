#include "runtime/display/StageWindow.h"

#include <QApplication>
#include <QInputMethodEvent>
#include <QKeyEvent>
#include <QPainter>
#include <QPointer>
#include <QScreen>
#include <QStyleHints>
#include <QWindow>

#include "runtime/input/KeyEvent.h"
#include "runtime/object/UncaughtErrors.h"
#include "runtime/platform/Device.h"
#include "runtime/platform/Presence.h"
#include "runtime/platform/XServer.h"
#include "runtime/time/Schedule.h"

namespace aulivo {
namespace {

constexpr int wheelNotch = 120;  // eighths of a degree
constexpr double keyboardGoneMs = 1000;

bool isPress(const QEvent& event)
{
    return event.type() == QEvent::KeyPress || event.type() == QEvent::MouseButtonPress ||
           event.type() == QEvent::TouchBegin;
}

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
    case Qt::Key_PageUp:  // Qt's numbers for these two mean "Back" and "Menu" here
    case Qt::Key_Left: return Qt::Key_unknown;
    default: return event.key();
    }
}

/// All that the region touches once it is scaled.
QRegion scaled(const QRegion& region, double scale)
{
    if (scale == 1)
        return region;
    QRegion result;
    for (const QRect& area : region)
        result += QTransform::fromScale(scale, scale).mapRect(QRectF(area)).toAlignedRect();
    return result;
}

/// As many units as cover all that lies on a length of the window. At a scale of 150 %, say, its last pixel reaches
/// further than the window itself, and would shine beside what is dark.
double unitsAcross(int length, double density, double scale)
{
    constexpr double inexactness = 0.01;
    return std::ceil(std::round(length * density) / density / scale - inexactness);
}

/// On a played device the mouse is the finger. To Qt, so is a touchpad, and every mouse of a Wayland desktop is one.
SteadyPointer::Kind kindOf(const QMouseEvent& event)
{
    const bool isFinger = event.deviceType() == QInputDevice::DeviceType::TouchScreen || Device::current().window;
    return isFinger ? SteadyPointer::Kind::Finger : SteadyPointer::Kind::Mouse;
}

}  // namespace

StageWindow::StageWindow(std::shared_ptr<Stage> stage) : _stage(std::move(stage))
{
    setAttribute(Qt::WA_OpaquePaintEvent);
    setAttribute(Qt::WA_InputMethodEnabled);
    setFocusPolicy(Qt::StrongFocus);
    setAttribute(Qt::WA_AcceptTouchEvents);
    setMouseTracking(true);
    resize(QSizeF(_stage->width(), _stage->height()).toSize());
    // All that changes until the next frame is painted with it
    _stage->onDirty = [window = QPointer<StageWindow>(this)] {
        Schedule::instance().onNextFrame([window] {
            if (window)
                window->showChanges();
        });
    };
    Presence::getInstance()->addEventListener(Presence::changed, [window = QPointer<StageWindow>(this)] {
        if (window)
            window->showChanges();
    });
    _stage->showPointer = [window = QPointer<StageWindow>(this)](bool isShown) {
        if (window)
            window->setCursor(isShown ? Qt::ArrowCursor : Qt::BlankCursor);
    };
    followKeyboard();
    (void)_stage->takeDirtyRegion();  // the first painting shows it all; what changes from now on is told
}

StageWindow::~StageWindow()
{
    _stage->onDirty = nullptr;
    _stage->askForKeyboard = [](bool) {};
}

bool StageWindow::event(QEvent* event)
{
    bool result = false;
    UncaughtErrors::guard([&] {
        switch (event->type()) {
        case QEvent::TouchBegin:
        case QEvent::TouchUpdate:
        case QEvent::TouchEnd:
        case QEvent::TouchCancel:
            touched(static_cast<QTouchEvent&>(*event));
            event->accept();  // else it comes again, as of a mouse
            result = true;
            return;
        case QEvent::WindowActivate: _keyboard.windowCameToFront(_stage->isTypedOnScreen()); break;
        case QEvent::WindowDeactivate: _keyboard.askPhone(false); break;  // it would stay for the next window
        default: break;
        }
        result = QWidget::event(event);
    });
    if (isPress(*event))  // what that brings back wasn't there to be hit
        UncaughtErrors::guard([] { Presence::getInstance()->windowIsUsed(); });
    return result;
}

/// The desktop tells the platform's window whether any of it can be seen.
void StageWindow::showEvent(QShowEvent* event)
{
    QWidget::showEvent(event);
    windowHandle()->installEventFilter(this);
}

bool StageWindow::eventFilter(QObject* watched, QEvent* event)
{
    const bool isNews = event->type() == QEvent::Expose || event->type() == QEvent::WindowStateChange;
    if (isNews && watched == windowHandle())
        UncaughtErrors::guard([&] {
            // Some desktops go on exposing minimised windows, for their previews
            const bool isMinimised = windowHandle()->windowStates().testFlag(Qt::WindowMinimized);
            Presence::getInstance()->set(Presence::Sign::Hidden, isMinimised || !windowHandle()->isExposed());
            fillLastPixel();
        });
    return QWidget::eventFilter(watched, event);
}

/// What nobody sees stays to be painted until somebody does.
void StageWindow::showChanges()
{
    if (Presence::getInstance()->isWindowSeen())
        update(scaled(_stage->takeDirtyRegion(), _scale));
}

void StageWindow::paintEvent(QPaintEvent* event)
{
    QPainter painter(this);
    painter.scale(_scale, _scale);
    _stage->paint(painter, stageAt(event->region()), Qt::white);
    fillLastPixel();
}

/// At a desktop's scale of 225 %, say, the window may be a pixel larger than the picture of it, which Qt shows as soon
/// as the present event is over.
void StageWindow::fillLastPixel()
{
    if (devicePixelRatioF() == 1)
        return;
    const auto fill = [this] {
        if (isVisible())
            xServer::stretchEdges(*windowHandle(), (QSizeF(size()) * devicePixelRatioF()).toSize());
    };
    QMetaObject::invokeMethod(this, fill, Qt::QueuedConnection);
}

/// The last pixel of the window may reach further than the window itself, and so does the stage.
QRegion StageWindow::stageAt(const QRegion& region) const
{
    QRegion result;
    for (const QRect& area : region) {
        QRect units = scaled(area, 1 / _scale).boundingRect();
        if (area.right() + 1 == _room.width())
            units.setRight(static_cast<int>(_stage->width()) - 1);
        if (area.bottom() + 1 == _room.height())
            units.setBottom(static_cast<int>(_stage->height()) - 1);
        result += units;
    }
    return result;
}

void StageWindow::resizeEvent(QResizeEvent* /*event*/)
{
    fitStage();
}

void StageWindow::setLeastStage(QSizeF size)
{
    _leastStage = size;
    fitStage();
}

/// Some desktops take the keyboard's room away from the window. What is typed in stays as it is, and hears of it.
void StageWindow::fitStage()
{
    const bool givesRoom = width() == _room.width() && height() < _room.height() && _stage->isTypedOnScreen();
    if (!givesRoom) {
        _room = size();
        const double full = Device::current().isHandset ? 1 / screen()->devicePixelRatio() : 1;
        _scale = std::min({full, _room.width() / _leastStage.width(), _room.height() / _leastStage.height()});
        const double density = devicePixelRatioF();
        _stage->resize(unitsAcross(_room.width(), density, _scale), unitsAcross(_room.height(), density, _scale));
    }
    _keyboard.takeRoom(QRect(0, height(), width(), _room.height() - height()));
}

void StageWindow::followKeyboard()
{
    qApp->setAutoSipEnabled(false);  // the editors, which nobody sees, would ask for it and send it away
    _keyboard.onRaised = [this](const QRectF& covered) {
        _stage->keyboardRaised(QTransform::fromScale(1 / _scale, 1 / _scale).mapRect(covered));
    };
    _keyboard.onLowered = [this] { _stage->keyboardLowered(); };
    _stage->askForKeyboard = [this](bool isWanted) {
        if (isWanted && _stage->isTypedOnScreen() && !_leastHeight) {
            _leastHeight = minimumHeight();
            setMinimumHeight(0);
        }
        _keyboard.ask(isWanted);
        _keyboard.askPhone(isWanted, _stage->isTypedOnScreen());
        if (!isWanted && _leastHeight)
            Schedule::instance().after(keyboardGoneMs, [window = QPointer<StageWindow>(this)] {
                if (window)
                    window->takeRoomBack();
            });
    };
}

/// The desktop has given it back by now, if it ever had it. What is still missing it needs for other things.
void StageWindow::takeRoomBack()
{
    if (!_leastHeight || _stage->isTypedOnScreen())
        return;
    setMinimumHeight(std::min(*std::exchange(_leastHeight, {}), height()));
    fitStage();
}

/// One finger is the pointer: the last to come down, as those before may only hold the device. But one that drags goes
/// on, whatever else touches the glass.
void StageWindow::touched(const QTouchEvent& event)
{
    const auto isPointer = [&](const QEventPoint& point) { return _finger == point.id(); };
    if (event.type() == QEvent::TouchCancel) {
        if (std::exchange(_finger, {}))
            _stage->pointerTaken();
        return;
    }
    const QList<QEventPoint>& points = event.points();
    if (const auto point = std::ranges::find_if(points, isPointer); point != points.end()) {
        const QPointF place = point->position() / _scale;
        if (point->state() == QEventPoint::State::Updated) {
            _stage->pointerMoved(place);
        } else if (point->state() == QEventPoint::State::Released) {
            _finger.reset();
            _stage->pointerReleased(place);
        }
    }
    for (const QEventPoint& point : points) {
        if (point.state() != QEventPoint::State::Pressed || (_finger && _stage->isPointerDragging()))
            continue;
        if (std::exchange(_finger, point.id()))
            _stage->pointerTaken();
        _stage->pointerPressed(point.position() / _scale, SteadyPointer::Kind::Finger);
    }
}

void StageWindow::mouseMoveEvent(QMouseEvent* event)
{
    _stage->pointerMoved(event->position() / _scale);
}

void StageWindow::mousePressEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton)
        _stage->pointerPressed(event->position() / _scale, kindOf(*event));
}

void StageWindow::mouseReleaseEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton)
        _stage->pointerReleased(event->position() / _scale);
}

void StageWindow::leaveEvent(QEvent* /*event*/)
{
    _stage->pointerLeft();
}

void StageWindow::wheelEvent(QWheelEvent* event)
{
    _wheelRest += event->angleDelta().y() * QGuiApplication::styleHints()->wheelScrollLines();  // a step is a line
    const int steps = _wheelRest / wheelNotch;
    _wheelRest %= wheelNotch;
    if (steps != 0)
        _stage->wheelTurned(event->position() / _scale, steps);
}

void StageWindow::keyPressEvent(QKeyEvent* event)
{
    const int code = codeOf(*event);
    // Some displays repeat a key that is held by letting it go for no time, and Qt doesn't always notice
    const bool isHeld = event->isAutoRepeat() || (event->timestamp() > 0 && event->timestamp() == _keyReleasedAt);
    if (code == KeyEvent::Back && isHeld)  // who holds it goes back once
        return;
    if (_stage->keyPressed(code))
        _stage->inputGiven(*event);
}

void StageWindow::keyReleaseEvent(QKeyEvent* event)
{
    _keyReleasedAt = event->timestamp();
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
    if (_stage->inputGiven(event)) {
        const QVariant answer = event.value(query);
        const bool isPlace = answer.typeId() == QMetaType::QRectF;
        return isPlace ? QTransform::fromScale(_scale, _scale).mapRect(answer.toRectF()) : answer;
    }
    return query == Qt::ImEnabled ? QVariant(false) : QWidget::inputMethodQuery(query);
}

void StageWindow::closeEvent(QCloseEvent* event)
{
    QWidget::closeEvent(event);
    if (onClosed)
        onClosed();
}

}  // namespace aulivo
