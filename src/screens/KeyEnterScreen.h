#pragma once

#include "app/Text.h"
#include "screens/HeaderScreen.h"

namespace aulivo {

class AMFGetMobileLiveUriByPassCodeAction;
class AMFGetResultEvent;
class BeforeStartPage;
class QZTextInput;

/// Where the key of a live seminar is typed. The gateway answers with the way into the seminar, or with its times when
/// it has not begun.
class KeyEnterScreen final : public HeaderScreen {
public:
    static constexpr int NUMBER_OF_CHARACTERS = 8;

    KeyEnterScreen();

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

    void onClickRightButton() override { backMain(); }
    void onClickLeftButton() override { clearPage(); }
    void nApplicationBackButtonClickHandler() override { backMain(); }

private:
    void readKeySoon();
    void readKey();
    void liveEnter(const QString& key);
    void onSuccess(const AMFGetResultEvent& event);
    void onFailure();
    void endCall();

    void showMessage(Text text);
    void showPrompt();
    void showBeforeContainer(const Value& seminar);
    void clearPage();
    void backMain();

    std::shared_ptr<QZContainer> _keyEnterContainer;
    std::shared_ptr<QZLabel> _enterKeyLabel;
    std::shared_ptr<QZLabel> _errorLabel;
    std::shared_ptr<QZTextInput> _keyInput;
    std::shared_ptr<Component> _amfUrlSettingsButton;
    std::shared_ptr<BeforeStartPage> _beforeContainer;  // none until it is needed
    std::shared_ptr<AMFGetMobileLiveUriByPassCodeAction> _amf;
};

}  // namespace aulivo
