#pragma once

#include "runtime/kit/TextInput.h"

namespace aulivo {

/// Every text input of the client. It is as high as its text needs; users set its width.
class QZTextInput : public TextInput {
public:
    /// Makes the skin of each new input; set once, at the start.
    static std::function<std::shared_ptr<Skin>()> DEFAULT_SKIN;

protected:
    void initialize() override;
};

}  // namespace aulivo
