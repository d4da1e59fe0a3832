#pragma once

#include "runtime/kit/SkinnableComponent.h"
#include "runtime/text/TextField.h"

namespace aulivo {

/// One line of text to be typed. Keys, focus and soft keyboard are heard on the input as on its field.
class TextInput : public SkinnableComponent {
public:
    void setSkin(const std::shared_ptr<Skin>& skin) override;

    [[nodiscard]] QString text() const { return _field->text(); }
    void setText(const QString& text) { _field->setText(text); }
    [[nodiscard]] const TextFormat& format() const { return _field->format(); }
    void setFormat(const TextFormat& format);
    void setPassword(bool dots) { _field->setPassword(dots); }
    void setMaxChars(int units) { _field->setMaxChars(units); }  ///< 16-bit units; 0: no limit

    [[nodiscard]] const std::shared_ptr<TextField>& textField() const { return _field; }

protected:
    void initialize() override;

    [[nodiscard]] QString state() const override;
    [[nodiscard]] QSizeF naturalSize() const override;
    void arrange() override;

private:
    void takeFocus();
    void setFocused(bool focused);

    std::shared_ptr<TextField> _field = make<TextField>();
    bool _isFocused = false;
};

}  // namespace aulivo
