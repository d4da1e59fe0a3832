#pragma once

#include <QPointF>

#include "whiteboard/input/InputTool.h"

namespace aulivo {

class ITextToolInput;
class TextField;

/// Writes texts: a click opens a field at the pointer, the next one puts the text on the page.
class WritingInput final : public InputTool {
public:
    using InputTool::InputTool;
    void setView(const std::shared_ptr<ITextToolInput>& view);

    void press() override;
    void release() override;
    void click(const Node* target) override;
    void leave() override;
    void putAway(bool isForNone) override;
    [[nodiscard]] bool wantsIcon() const override { return !_field; }

private:
    void open();
    void commit();
    void close();
    [[nodiscard]] QPointF fieldPosition() const;

    std::shared_ptr<ITextToolInput> _view;  // or none
    std::shared_ptr<TextField> _field;      // while one is open
    QPointF _offset;                        // of the field from the place of its text
};

}  // namespace aulivo
