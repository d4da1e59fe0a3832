/*
 * Declares a captioned input whose constructor only notes the caption and the kind of input;
 * initialize() builds the parts from them.
 */
#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class QZLabel;
class QZTextInput;

/// A text input below its caption.
class QidInputWithLabel final : public QZContainer {
public:
    explicit QidInputWithLabel(QString caption, bool isPassword = false)
        : _caption(std::move(caption)), _isPassword(isPassword)
    {
    }

    [[nodiscard]] QString inputText() const;
    void setInputText(const QString& text);

protected:
    void initialize() override;

private:
    QString _caption;
    bool _isPassword;
    // Made by initialize(), so the text methods can be used only after it.
    std::shared_ptr<QZTextInput> _input;
};

}  // namespace aulivo
