#pragma once

#include <QWidget>

#include "runtime/display/Stage.h"
#include "runtime/input/ScreenKeyboard.h"

class QTouchEvent;

namespace aulivo {

/// The window that shows a stage and gives it the user's input. Paints once a frame, and only what has changed; nothing
/// while nobody sees it. Where the density of the screen counts, the stage is as large as the screen's own pixels tell,
/// else as the desktop's do.
class StageWindow final : public QWidget {
public:
    explicit StageWindow(std::shared_ptr<Stage> stage);
    ~StageWindow() override;

    /// The stage stays as large as this: a smaller window shows it smaller.
    void setLeastStage(QSizeF size);
    void followPhoneKeyboard(const QDBusConnection& session) { _keyboard.followPhone(session); }

    std::function<void()> onClosed;

protected:
    bool event(QEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override { mousePressEvent(event); }  // just another press
    void leaveEvent(QEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    void inputMethodEvent(QInputMethodEvent* event) override;
    [[nodiscard]] QVariant inputMethodQuery(Qt::InputMethodQuery query) const override;
    void closeEvent(QCloseEvent* event) override;
    bool focusNextPrevChild(bool /*next*/) override { return false; }  // Tab belongs to the stage

private:
    void showChanges();
    [[nodiscard]] QRegion stageAt(const QRegion& region) const;  ///< in the window
    void fillLastPixel();
    void fitStage();
    void followKeyboard();
    void takeRoomBack();
    void touched(const QTouchEvent& event);

    std::shared_ptr<Stage> _stage;
    QSizeF _leastStage{1, 1};
    ScreenKeyboard _keyboard{*this};
    QSize _room;                      // that the stage fills; the window may have given a part of it to the keyboard
    std::optional<int> _leastHeight;  // of the window, which the keyboard may leave less
    std::optional<int> _finger;       // that is the pointer
    double _scale = 1;                // of the stage in the window
    quint64 _keyReleasedAt = 0;
    int _wheelRest = 0;  // turned, but not yet a whole step
};

}  // namespace aulivo
