#pragma once

#include "runtime/media/PlayStream.h"

namespace aulivo {

class LiveStreamObserver : public EventSource {
public:
    LiveStreamObserver(std::shared_ptr<PlayStream> netStream, QString /*name*/, double /*nsBufferTime*/,
                       double /*maxDelayTime*/ = 5, double /*maxDelayTimeNarrow*/ = 1.5, double /*startTimeout*/ = 5)
        : _stream(std::move(netStream))
    {
    }
    virtual void destroy() { _stream.reset(); }

private:
    std::shared_ptr<PlayStream> _stream;
};

}  // namespace aulivo
