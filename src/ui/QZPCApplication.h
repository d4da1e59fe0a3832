#pragma once

#include "runtime/object/Singleton.h"
#include "ui/QZApplication.h"

namespace aulivo {

/// The application object of a desktop client, with layers of its own. Phones and tablets, and this client on any
/// machine, use QZMobileApplication.
class QZPCApplication final : public Singleton<QZPCApplication, QZApplication> {
public:
    using Singleton::Singleton;

    [[nodiscard]] const std::shared_ptr<QZScreen>& exclusiveContainer() const { return _exclusiveContainer; }
    void setExclusiveContainer(const std::shared_ptr<QZScreen>& layer);  ///< hidden at first, with its background on
    [[nodiscard]] const std::shared_ptr<QZScreen>& floatingContainer() const { return _floatingContainer; }
    void setFloatingContainer(const std::shared_ptr<QZScreen>& layer);
    [[nodiscard]] const std::shared_ptr<QZScreen>& printLayer() const { return _printLayer; }
    void setPrintLayer(const std::shared_ptr<QZScreen>& layer);

private:
    std::shared_ptr<QZScreen> _exclusiveContainer;
    std::shared_ptr<QZScreen> _floatingContainer;
    std::shared_ptr<QZScreen> _printLayer;
};

}  // namespace aulivo
