#pragma once

#include "app/AulivoContent.h"

namespace aulivo {

class KeyEvent;
class QZTextInput;

/// Asks for the password of a live seminar's room. Who shows it takes it away again.
class LiveEnterPasswordContent final : public AulivoContent {
public:
    static inline const QString CANCEL = QStringLiteral("cancel");
    static inline const QString COMPLETE = QStringLiteral("complete");  ///< it was the right one

    explicit LiveEnterPasswordContent(QString password);  ///< its SHA-1, in lower-case hexadecimal digits

    void layout() override;

protected:
    void createChildrens() override;
    [[nodiscard]] SkinClassSet rightButtonSkinClass() const override;
    void onClickRightButton() override { dispatchEvent(CANCEL); }

private:
    void readKey(KeyEvent& event);
    void check();

    QString _password;
    std::shared_ptr<QZLabel> _message;
    std::shared_ptr<QZTextInput> _input;
    std::shared_ptr<QZLabel> _error;
};

}  // namespace aulivo
