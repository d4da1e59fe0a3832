#pragma once

#include "foundation/video/LiveStreamObserver.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class LiveStreamObserverManager final : public Singleton<LiveStreamObserverManager, EventSource> {
public:
    using Singleton::Singleton;
    void addPresenterObserver(const std::shared_ptr<LiveStreamObserver>& observer) { _observers[0] = observer; }
    void startPresenterObserver() {}
    void stopPresenterObserver() {}
    void removePresenterObserver() { _observers[0].reset(); }
    void addSpeakerObserver(const std::shared_ptr<LiveStreamObserver>& observer) { _observers[1] = observer; }
    void startSpeakerObserver() {}
    void stopSpeakerObserver() {}
    void removeSpeakerObserver() { _observers[1].reset(); }
    void addSharingObserver(const std::shared_ptr<LiveStreamObserver>& observer) { _observers[2] = observer; }
    void startSharingObserver() {}
    void stopSharingObserver() {}
    void removeSharingObserver() { _observers[2].reset(); }

private:
    std::shared_ptr<LiveStreamObserver> _observers[3];
};

}  // namespace aulivo
