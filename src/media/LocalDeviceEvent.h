#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// What happens to the device that was chosen to be the one camera or the one microphone.
template <class Device>
class LocalDeviceEvent : public Event {
public:
    static inline const QString INITIALIZE = QStringLiteral("initialize");   ///< none is chosen any more
    static inline const QString WILL_CHANGE = QStringLiteral("willChange");  ///< tells of the device until now
    static inline const QString CHANGE = QStringLiteral("change");           ///< tells of the new one

    explicit LocalDeviceEvent(const QString& type, std::shared_ptr<Device> device = nullptr, std::uint32_t index = 0,
                              QString name = {})
        : Event(type), _device(std::move(device)), _index(index), _name(std::move(name))
    {
    }

    [[nodiscard]] const std::shared_ptr<Device>& device() const { return _device; }
    [[nodiscard]] std::uint32_t index() const { return _index; }  ///< 2^32 - 1 without device
    [[nodiscard]] const QString& name() const { return _name; }

private:
    std::shared_ptr<Device> _device;
    std::uint32_t _index;
    QString _name;
};

}  // namespace aulivo
