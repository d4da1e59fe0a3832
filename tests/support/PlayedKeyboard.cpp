/*
 * Puts an input context of its own in place of the platform's, so that Qt sees a keyboard at a
 * given place. Requests to show or hide, from Qt or from lower(), both end in setUp, whose flag
 * isUp() reads.
 */
#include "support/PlayedKeyboard.h"

#include <private/qinputmethod_p.h>
#include <qpa/qplatforminputcontext.h>

#include <QGuiApplication>

namespace aulivo::testing {

class PlayedKeyboard::Context final : public QPlatformInputContext {
public:
    explicit Context(QRectF place) : _place(place) {}

    bool isValid() const override { return true; }
    QRectF keyboardRect() const override { return _place; }
    bool isInputPanelVisible() const override { return _isUp; }
    void showInputPanel() override { setUp(true); }
    void hideInputPanel() override { setUp(false); }

private:
    void setUp(bool isUp)
    {
        // Qt hears of changes only: showing it twice emits the signal once.
        if (std::exchange(_isUp, isUp) != isUp)
            emitInputPanelVisibleChanged();
    }

    QRectF _place;
    bool _isUp = false;
};

PlayedKeyboard::PlayedKeyboard(QRectF place) : _context(std::make_unique<Context>(place))
{
    QInputMethodPrivate::get(QGuiApplication::inputMethod())->testContext = _context.get();
}

PlayedKeyboard::~PlayedKeyboard()
{
    // Must come before _context is destroyed, or Qt would keep a dangling pointer.
    QInputMethodPrivate::get(QGuiApplication::inputMethod())->testContext = nullptr;
}

bool PlayedKeyboard::isUp() const
{
    return _context->isInputPanelVisible();
}

void PlayedKeyboard::lower()
{
    _context->hideInputPanel();
}

}  // namespace aulivo::testing
