#pragma once

#include "qstaff/QstaffManager.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// What the staff learns in the room of a recording.
class OndemandQstaffManager final : public Singleton<OndemandQstaffManager, QstaffManager> {
public:
    using Singleton::Singleton;
    void destroy() override;

    [[nodiscard]] QString seminarInfo() const override;
    [[nodiscard]] QString presenterInfo() const override;
    void requestCopyAppDebugInfo() const override;
};

}  // namespace aulivo
