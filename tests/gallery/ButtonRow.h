#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

/// Text buttons side by side.
class ButtonRow final : public Component {
public:
    void add(const QString& label, const std::function<void()>& onClick);
};

}  // namespace aulivo
