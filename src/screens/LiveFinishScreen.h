#pragma once

#include "runtime/kit/PushButton.h"
#include "screens/AbstractMobileScreen.h"
#include "screens/goToMainScreen.h"

namespace aulivo {

class QZLabel;

/// Thanks the user, and leads to the seminar's own page, if it has one, and back to the menu.
class LiveFinishScreen final : public AbstractMobileScreen {
public:
    explicit LiveFinishScreen(QString jumpURL = {}) : _jumpURL(std::move(jumpURL)) {}

    void layout() override;

protected:
    void initialize() override;
    void nApplicationBackButtonClickHandler() override { goToMainScreen(); }

private:
    void press();

    QString _jumpURL;
    std::shared_ptr<QZLabel> _label;
    std::shared_ptr<PushButton> _button;
};

}  // namespace aulivo
