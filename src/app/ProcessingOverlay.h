#pragma once

#include <set>

#include "app/IProcessingScreen.h"
#include "app/ProcessingCauseType.h"
#include "core/NotificationCenter.h"

namespace aulivo {

/// Covers the client while it is busy for any reason. Screens ask for it by notification, with their cause.
class ProcessingOverlay final : public Object {
public:
    explicit ProcessingOverlay(std::shared_ptr<IProcessingScreen> screen) : _screen(std::move(screen)) {}

    void show(int cause);
    void hide(int cause);

protected:
    void initialize() override;

private:
    std::shared_ptr<IProcessingScreen> _screen;
    std::set<int> _causes;
};

}  // namespace aulivo
