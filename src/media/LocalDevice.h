#pragma once

#include <functional>
#include <optional>

#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// What LocalCamera and LocalMicrophone have in common: one device that everybody uses, with its index and name in the
/// machine's list. Tells each change with a ChangeEvent and passes on the device's own events.
template <class Self, class Device, class ChangeEvent>
class LocalDevice : public Singleton<Self, EventSource> {
public:
    static constexpr int NONE_INDEX = -1;
    static constexpr int DEFAULT_INDEX = 0;

    using Singleton<Self, EventSource>::Singleton;

    /// Forgets the device that was chosen; derived classes also forget how it was used.
    void initialize() override { release(); }
    /// Forgets just the device: the next one is used as this one was.
    void release()
    {
        take(nullptr);
        tell(ChangeEvent::INITIALIZE);
    }

    [[nodiscard]] int index() const { return _device ? _device->index() : NONE_INDEX; }
    [[nodiscard]] QString name() const { return _device ? _device->name() : QString(); }
    [[nodiscard]] static QStringList names() { return Device::names(); }

protected:
    using AcceptTest = std::function<bool()>;

    [[nodiscard]] const std::shared_ptr<Device>& device() const { return _device; }
    void tell(const QString& type)
    {
        this->dispatchEvent(make<ChangeEvent>(type, _device, static_cast<std::uint32_t>(index()), name()));
    }

    void take(std::shared_ptr<Device> device)
    {
        if (_device)
            _device->removeEventListenersOf(this);
        _device = std::move(device);
        if (_device)
            _device->addEventListener({Device::activity, Device::status},
                                      {this, [this](Event& event) { this->dispatchEvent(event.clone()); }});
    }

    [[nodiscard]] static int indexOf(const std::optional<QString>& name)  ///< the default one's when it is gone
    {
        const auto index = name ? names().indexOf(*name) : NONE_INDEX;
        return index == NONE_INDEX ? DEFAULT_INDEX : static_cast<int>(index);
    }

    AcceptTest _isAccepted = [] { return true; };

private:
    std::shared_ptr<Device> _device;
};

}  // namespace aulivo
