#include "foundation/video/LiveStreamObserverManager.h"

#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "data/LiveClientEventNames.h"
#include "data/wire.h"
#include "foundation/LiveCore.h"
#include "foundation/users/MyUserData.h"
#include "foundation/video/EdgeFailover.h"
#include "foundation/video/StreamObserverEvent.h"

namespace aulivo {

using Told = StreamObserverEvent;

namespace {

std::shared_ptr<LiveStreamObserver> observerOf(const StreamObserverEvent& event)
{
    return std::static_pointer_cast<LiveStreamObserver>(event.target());
}

}  // namespace

void LiveStreamObserverManager::initialize()
{
    ComponentModel::initialize();
    _core = LiveCore::getInstance();
    _edgeFailover = make<EdgeFailover>(_core, [this](const QString& name) {
        const auto isMeant = [&](const Observer& observer) { return observer && observer->streamName() == name; };
        const auto observer = std::ranges::find_if(_observers, isMeant);
        return observer != _observers.end() && isMissed(**observer) && !hasLostSender(name);
    });
    _core->addEventListener(LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS,
                            {this, &LiveStreamObserverManager::didRequestRefreshStreams});
}

void LiveStreamObserverManager::destroy()
{
    for (const Slot slot : {Presenter, Speaker, Sharing}) {
        end(_observers[slot]);
        end(_heard[slot]);
    }
    _edgeFailover->destroy();
    forget();
    ComponentModel::destroy();
}

// The slots

void LiveStreamObserverManager::add(Slot slot, const Observer& observer)
{
    if (_observers[slot] && _observers[slot]->ns() == observer->ns())
        return;
    stop(slot);
    if (_observers[slot] && !_heard[slot]) {
        _observers[slot]->removeEventListenersOf(this);
        _heard[slot] = std::exchange(_observers[slot], nullptr);
        keepInMind(*_heard[slot]);
    }
    end(_observers[slot]);
    _observers[slot] = observer;
    observer->addEventListener(Told::DID_DETECT_DELAY, {this, &LiveStreamObserverManager::didDetectDelay});
    observer->addEventListener(Told::DID_DETECT_FAILED_START, {this, &LiveStreamObserverManager::didDetectFailedStart});
    observer->addEventListener(Told::BUFFER_FULL, {this, &LiveStreamObserverManager::bufferFull});
    start(slot);
}

void LiveStreamObserverManager::start(Slot slot)
{
    if (const auto& observer = _observers[slot]; observer && !observer->isObserving())
        observer->startObservation();
}

void LiveStreamObserverManager::stop(Slot slot)
{
    if (const auto& observer = _observers[slot]; observer && observer->isObserving())
        observer->stopObservation();
}

void LiveStreamObserverManager::removeFrom(Slot slot, const Stream& stream)
{
    if (_observers[slot] && _observers[slot]->ns() == stream) {
        keepInMind(*_observers[slot]);
        end(_observers[slot]);
    }
    if (_heard[slot] && _heard[slot]->ns() == stream)  // it may not have been sent all of late
        end(_heard[slot]);
}

void LiveStreamObserverManager::end(Observer& observer)
{
    if (const auto ended = std::exchange(observer, nullptr)) {
        ended->removeEventListenersOf(this);
        ended->destroy();
    }
}

int LiveStreamObserverManager::suspendTimeMsec(Slot slot) const
{
    const auto& observer = _heard[slot] ? _heard[slot] : _observers[slot];
    if (!observer)
        return 0;
    return static_cast<int>((observer->delaySecCauseBuffer() + observer->adjustServerCompositionSec()) * 1000);
}

/// People without a camera may be silent the next time, as the user may want no sound by then.
void LiveStreamObserverManager::keepInMind(const LiveStreamObserver& observer)
{
    if (!observer.hasBeenFilled())
        return;  // it has shown nothing new
    if (observer.isMissed() && !observer.ns()->lacksPictures())
        _missed.insert(observer.streamName());
    else
        _missed.erase(observer.streamName());
}

/// What has been started anew, and brought nothing yet, is judged by what it was before. Who has never been seen or
/// heard may have neither camera nor microphone.
bool LiveStreamObserverManager::isMissed(const LiveStreamObserver& observer) const
{
    const QString& name = observer.streamName();
    const bool wasMissed = !observer.hasBeenFilled() && _missed.contains(name);
    return observer.isObserving() && (wasMissed || (observer.isMissed() && _edgeFailover->isDue(name)));
}

// Trouble

void LiveStreamObserverManager::didDetectDelay(StreamObserverEvent& event)
{
    if (!_core->publishing())
        return;
    const bool isListening = MyUserData::getInstance()->isListening();
    if (isListening && !hasLostSender(event.streamName()))
        ClientEventLogger::noticeStreamingTrouble(event.streamName(), ClientEventLogger::STREAMING_DELAY,
                                                  event.value());
    else
        ClientEventLogger::submit(LiveClientEventNames::WARNING_DELAY_STREAMING,
                                  event.streamName() + u'\t' + wire::texts(event.value()).join(u','));
    if (isListening)
        startAnew(event);
}

void LiveStreamObserverManager::didDetectFailedStart(StreamObserverEvent& event)
{
    if (!_core->publishing())
        return;
    const auto observer = observerOf(event);
    if (!isMissed(*observer))  // there may be nothing to hear or see; to ask again disturbs nobody
        return observer->ns()->play(observer->streamName());
    ClientEventLogger::submit(LiveClientEventNames::WARNING_TIMEOUT_STREAMING_START, event.streamName());
    startAnew(event);
}

/// All streams, unless only this one is in trouble: the others shall not break off for it.
void LiveStreamObserverManager::startAnew(const StreamObserverEvent& event)
{
    if (!hasLostSender(event.streamName()))
        return _core->startRefreshStreams();
    const auto observer = observerOf(event);
    observer->ns()->play(observer->streamName());
}

/// What brings nothing while others arrive is not sent: the way from the server is sound.
bool LiveStreamObserverManager::hasLostSender(const QString& streamName) const
{
    bool isAnotherReceiving = false;
    for (const Observer& observer : _observers) {
        if (!observer || !observer->isReceiving())
            continue;
        if (observer->streamName() == streamName)
            return false;
        isAnotherReceiving = true;
    }
    return isAnotherReceiving;
}

void LiveStreamObserverManager::lookAgain()
{
    _edgeFailover->lookAgain();
}

void LiveStreamObserverManager::bufferFull(StreamObserverEvent& event)
{
    if (MyUserData::getInstance()->isListening())
        _edgeFailover->bufferFull(event.streamName());
}

/// The models have made their new streams by now. One that plays already was only taken over: it won't tell again that
/// it is full.
void LiveStreamObserverManager::didRequestRefreshStreams()
{
    if (!MyUserData::getInstance()->isListening())
        return;
    for (const Observer& observer : _observers) {
        if (observer && !observer->hasBeenFilled())
            _edgeFailover->didRefreshed(observer->streamName(), observer->netStreamBufferTime());
    }
}

QStringList LiveStreamObserverManager::ownEdgeBlackList()
{
    return Singletons::exists<LiveStreamObserverManager>() ? getInstance()->_edgeFailover->ownEdgeBlackList()
                                                           : QStringList();
}

void LiveStreamObserverManager::dontWorkRefreshHandlerForDebug(int value)
{
    if (value < Presenter || value > Sharing || !_observers[value])
        return;
    _edgeFailover->feignRefreshInVain(_observers[value]->streamName());
}

}  // namespace aulivo
