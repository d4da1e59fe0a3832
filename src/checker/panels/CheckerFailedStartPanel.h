#pragma once

#include "checker/panels/CheckerPanel.h"

namespace aulivo {

/// The server doesn't tell what to check. Users who have named it themselves are pointed to its address.
class CheckerFailedStartPanel final : public CheckerPanel {
public:
    explicit CheckerFailedStartPanel(bool isAutoUrl = true) : _isAutoUrl(isAutoUrl) {}

protected:
    void initialize() override;

private:
    bool _isAutoUrl;
};

}  // namespace aulivo
