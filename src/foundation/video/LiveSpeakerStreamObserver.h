#pragma once

#include "foundation/video/LiveStreamObserver.h"

namespace aulivo {

/// On a CDN the speaker's stream plays on in silence until the next speaker begins: that counts as its start, too.
class LiveSpeakerStreamObserver final : public LiveStreamObserver {
public:
    using LiveStreamObserver::LiveStreamObserver;

protected:
    [[nodiscard]] bool isStart(const QString& code) const override
    {
        return LiveStreamObserver::isStart(code) || code == u"NetStream.Play.PublishNotify";
    }
};

}  // namespace aulivo
