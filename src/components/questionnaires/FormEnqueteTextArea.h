#pragma once

#include "runtime/kit/Component.h"
#include "runtime/text/TextField.h"

namespace aulivo {

/// Where the answer to a question is written, on one line or several. Red while something is wrong with it.
class FormEnqueteTextArea final : public Component {
public:
    explicit FormEnqueteTextArea(bool isMultiline) : _isMultiline(isMultiline) {}

    [[nodiscard]] QString text() const { return _field->text(); }
    [[nodiscard]] const std::shared_ptr<TextField>& textField() const { return _field; }
    void changeBgColor(bool isNormalMode);
    /// As wide as asked; its height is its own.
    void setSize(double width, double height) override;

protected:
    void initialize() override;
    void draw() override;

private:
    bool _isMultiline;
    bool _isNormal = true;
    std::shared_ptr<TextField> _field = make<TextField>();
};

}  // namespace aulivo
