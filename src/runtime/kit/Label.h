#pragma once

#include "runtime/kit/Component.h"
#include "runtime/text/TextField.h"

namespace aulivo {

/// A text that takes part in layouts. Everything that a text field can, editing too, is done with its field.
class Label : public Component {
public:
    [[nodiscard]] const std::shared_ptr<TextField>& textField() const { return _field; }

    [[nodiscard]] QString text() const { return _field->text(); }
    virtual void setText(const QString& text);
    virtual void setHtmlText(const QString& html);
    [[nodiscard]] const TextFormat& format() const { return _field->format(); }
    virtual void setFormat(const TextFormat& format);
    [[nodiscard]] double textWidth() const { return _field->textWidth(); }
    [[nodiscard]] double textHeight() const { return _field->textHeight(); }

    /// Left or centre: the label takes the size of its text whenever text or format change, with word wrap only its
    /// height. None: it keeps its size and cuts the text there.
    void setAutoSize(TextField::AutoSize mode);
    [[nodiscard]] TextField::AutoSize autoSize() const { return _autoSize; }
    void setMultiline(bool multiline);
    void setWordWrap(bool wrap);

    void setWidth(double width) override;
    void setSize(double width, double height) override;
    virtual void updateSize();  ///< takes the size of the text, unless automatic sizes are off

protected:
    void initialize() override;

    virtual void placeTextField();  ///< fits the field into the label
    void draw() override { placeTextField(); }

private:
    std::shared_ptr<TextField> _field = make<TextField>();
    TextField::AutoSize _autoSize = TextField::AutoSize::Left;
};

}  // namespace aulivo
