#pragma once

#include "core/NotificationCenter.h"
#include "runtime/event/EventSource.h"

namespace aulivo {

/// Base of every business model: it destroys itself when the live seminar has been left.
class ComponentModel : public EventSource {
public:
    /// Overrides release their own state, forget their instance, and call their base last. May run twice.
    virtual void destroy();

protected:
    void initialize() override;
    [[nodiscard]] const std::shared_ptr<NotificationCenter>& defaultCenter() const { return _defaultCenter; }

    virtual void onDidDisconnectSeminar();

private:
    std::shared_ptr<NotificationCenter> _defaultCenter = NotificationCenter::getDefaultCenter();
};

}  // namespace aulivo
