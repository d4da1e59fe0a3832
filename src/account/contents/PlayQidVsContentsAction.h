#pragma once

#include "account/contents/PlayQidContentsAction.h"

namespace aulivo {

/// Shows a content in the system's browser.
class PlayQidVsContentsAction final : public PlayQidContentsAction {
public:
    void run(const std::shared_ptr<QidContentsData>& data) override;

protected:
    void completeAction() override;
};

}  // namespace aulivo
