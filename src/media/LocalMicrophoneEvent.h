/*
 * Binds the shared device events to microphones and adds no types of its own.
 */
#pragma once

#include "media/LocalDeviceEvent.h"
#include "runtime/media/capture/MicrophoneDevice.h"

namespace aulivo {

class LocalMicrophoneEvent final : public EventClass<LocalMicrophoneEvent, LocalDeviceEvent<MicrophoneDevice>> {
public:
    using EventClass::EventClass;
};

}  // namespace aulivo
