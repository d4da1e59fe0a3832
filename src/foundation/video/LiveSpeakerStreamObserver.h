#pragma once

#include "foundation/video/LiveStreamObserver.h"

namespace aulivo {

class LiveSpeakerStreamObserver final : public LiveStreamObserver {
public:
    using LiveStreamObserver::LiveStreamObserver;
};

}  // namespace aulivo
