#pragma once

#include "runtime/kit/Component.h"

namespace aulivo {

class WhiteboardComponentModel;
class WhiteboardViewport;

/// Holds the board of a model, as large as it fits, in the middle. What is drawn on it concerns no layout.
class BoardFrame final : public Component {
public:
    explicit BoardFrame(const std::shared_ptr<WhiteboardComponentModel>& model);

    void fitInto(double width, double height);

protected:
    void initialize() override;

private:
    std::shared_ptr<WhiteboardViewport> _board;
};

}  // namespace aulivo
