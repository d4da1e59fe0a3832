#pragma once

#include "runtime/display/Node.h"

namespace aulivo {

class TextField;

/// What surrounds the field in which a text for the board is typed.
class ITextToolInput : public Node {
public:
    virtual void addTextField(const std::shared_ptr<TextField>& field) = 0;
    virtual void removeTextField() = 0;
    [[nodiscard]] virtual QPointF textFieldPoint() const = 0;  ///< where on the page the field lies
    [[nodiscard]] virtual double heightMargin() const = 0;     ///< how far above the pointer this begins
    [[nodiscard]] virtual std::shared_ptr<Node> cancelButton() const = 0;
};

}  // namespace aulivo
