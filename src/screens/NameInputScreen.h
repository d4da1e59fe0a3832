#pragma once

#include "app/Confirmation.h"
#include "runtime/kit/PushButton.h"
#include "screens/AbstractMobileScreen.h"

namespace aulivo {

class KeyEvent;
class QZLabel;
class QZScrollPanel;
class QZTextInput;

/// Asks under which name the user takes part. A name that comes with the settings enters by itself.
class NameInputScreen : public AbstractMobileScreen {
public:
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;
    void nApplicationBackButtonClickHandler() override;

    // Of the seminar or recording
    [[nodiscard]] virtual QString title() const = 0;
    [[nodiscard]] virtual QString caption() const = 0;  ///< empty: the usual one
    [[nodiscard]] virtual int maxLength() const = 0;
    [[nodiscard]] virtual QString userName() const = 0;  ///< not empty: the user need not type it

    virtual void insertUserName(const QString& name) = 0;
    virtual void gotoNextScreen() = 0;
    virtual void exitConfirmSheetCloseHandler() = 0;  ///< the user wants to go back

private:
    void readKey(const KeyEvent& event);
    void enter();
    void enterBySettings();
    [[nodiscard]] double arrangeTexts();  ///< their height

    std::shared_ptr<QZScrollPanel> _texts;  // scroll where there is no room for all of them
    std::shared_ptr<QZLabel> _title;
    std::shared_ptr<Component> _separator;
    std::shared_ptr<QZLabel> _caption;
    std::shared_ptr<QZTextInput> _name;
    std::shared_ptr<PushButton> _enterButton;
    bool _isFirstLayout = true;
    Confirmation _exitConfirm;
};

}  // namespace aulivo
