#pragma once

#include "screens/NameInputScreen.h"

namespace aulivo {

class EnterToLiveProcessScreen;

/// The name for a live seminar. Stays beneath the room, for a return when it can't be entered.
class LiveNameInputScreen final : public NameInputScreen {
public:
    void willStackPush() override;
    void stackPause() override { removeAllObservers(); }
    void stackResume() override { addObservers(); }
    void destroy() override;

protected:
    [[nodiscard]] QString title() const override;
    [[nodiscard]] QString caption() const override;
    [[nodiscard]] int maxLength() const override;
    [[nodiscard]] QString userName() const override;
    void insertUserName(const QString& name) override;
    void gotoNextScreen() override;
    void exitConfirmSheetCloseHandler() override;

private:
    void didAskForDevices();
    void enterLive();

    std::shared_ptr<EnterToLiveProcessScreen> _entry;
};

}  // namespace aulivo
