#pragma once

#include "app/AulivoContent.h"

namespace aulivo {

class KeyEvent;
class QZTextInput;

/// Asks for a password. Derived windows check it. Who shows it takes it away again.
class EnterPasswordContent : public AulivoContent {
public:
    static inline const QString CANCEL = QStringLiteral("cancel");
    static inline const QString COMPLETE = QStringLiteral("complete");  ///< it was the right one

    EnterPasswordContent();

    void layout() override;

protected:
    void createChildrens() override;
    [[nodiscard]] SkinClassSet rightButtonSkinClass() const override;
    void onClickRightButton() override;

    virtual void check(const QString& entry) = 0;  ///< ends in COMPLETE, `refuse`, or another try
    void refuse();

private:
    void offerRefused();
    void noteBackKey(const KeyEvent& event);
    void readKey(KeyEvent& event);
    void entered();
    void forgetRefusal();

    std::shared_ptr<QZLabel> _message;
    std::shared_ptr<QZTextInput> _input;
    std::shared_ptr<QZLabel> _error;
    bool _isGivingUp = false;
    bool _isRefused = false;  // what stands in the field, also when the error no longer does
};

}  // namespace aulivo
