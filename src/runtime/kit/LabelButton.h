#pragma once

#include "runtime/kit/FaceSkin.h"
#include "runtime/kit/PushButton.h"
#include "runtime/kit/StateFormats.h"
#include "runtime/text/TextField.h"

namespace aulivo {

/// A button with a text on its skin, or on a plain face while it has none.
class LabelButton : public PushButton {
public:
    void setSkin(const std::shared_ptr<Skin>& skin) override;

    [[nodiscard]] QString label() const { return _field->text(); }
    void setLabel(const QString& label);

    void setFormat(const TextFormat& format);  ///< for every state
    void setFormat(const TextFormat& format, const QString& state);
    [[nodiscard]] TextFormat format(const QString& state = ControlState::up) const { return _formats.of(state); }

    [[nodiscard]] const std::shared_ptr<TextField>& textField() const { return _field; }
    [[nodiscard]] double textWidth() const { return _field->textWidth(); }
    [[nodiscard]] double textHeight() const { return _field->textHeight(); }

protected:
    void initialize() override;

    [[nodiscard]] virtual FaceSkin::Look plainLook() const { return FaceSkin::Look::Plain; }
    void showState() override;
    [[nodiscard]] QSizeF naturalSize() const override;
    void arrange() override;
    [[nodiscard]] virtual QRectF labelRect() const;  ///< the text stands in its middle

private:
    std::shared_ptr<TextField> _field = make<TextField>();
    StateFormats _formats;
};

}  // namespace aulivo
