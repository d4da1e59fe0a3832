#pragma once

#include "runtime/kit/PushButton.h"

namespace aulivo {

class SettingsContent;

/// The gear: opens the settings window, and keeps the server that is typed there.
class AmfUrlSettingsButton final : public PushButton {
public:
    void destroy() override;  ///< closes the window, too

protected:
    void initialize() override;

private:
    void open();
    void close();

    std::shared_ptr<SettingsContent> _content;  // while it is open
};

}  // namespace aulivo
