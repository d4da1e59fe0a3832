/*
 * Responds to trouble with the presenter's, speaker's and shared desktop's streams. Observers
 * report delays and failed starts as events; besides, a timer has a SilenceInquiry for each stream
 * name judge whether silence is a loss, and a loss comes back through tellOfLoss as one of those
 * events. The handlers then play one stream again or have LiveCore refresh them all, but for a
 * delay with a user who isn't listening they log and replay only a silent stream. EdgeFailover
 * follows whether refreshed streams fill, and asks mayBlameEdge about the server.
 */
#include "foundation/video/LiveStreamObserverManager.h"

#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "data/LiveClientEventNames.h"
#include "data/wire.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataPropertyChangeEvent.h"
#include "foundation/users/MyUserData.h"
#include "foundation/video/EdgeFailover.h"
#include "foundation/video/StreamObserverEvent.h"
#include "net/NetworkWatch.h"

namespace aulivo {

using Told = StreamObserverEvent;

namespace {

std::shared_ptr<LiveStreamObserver> observerOf(const StreamObserverEvent& event)
{
    // The cast holds because these events are listened to only on observers taken by add, which
    // are all of this type.
    return std::static_pointer_cast<LiveStreamObserver>(event.target());
}

}  // namespace

void LiveStreamObserverManager::initialize()
{
    ComponentModel::initialize();
    _core = LiveCore::getInstance();
    _edgeFailover = make<EdgeFailover>(_core, [this](const QString& name) { return mayBlameEdge(name); });
    _looks->addEventListener(Timer::timer, {this, &LiveStreamObserverManager::lookIntoSilences});
    _core->addEventListener(LiveRoomDataPropertyChangeEvent::DID_CHANGE_PUBLISHING,
                            {this, &LiveStreamObserverManager::lookAgain});
    _core->addEventListener(LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS,
                            {this, &LiveStreamObserverManager::didRequestRefreshStreams});
}

void LiveStreamObserverManager::destroy()
{
    for (const Slot slot : {Presenter, Speaker, Sharing}) {
        end(_observers[slot]);
        end(_heard[slot]);
    }
    _looks->stop();
    _inquiries.clear();
    _edgeFailover->destroy();
    forget();
    ComponentModel::destroy();
}

// The slots

void LiveStreamObserverManager::add(Slot slot, const Observer& observer)
{
    // Compared by stream, not by observer: a second observer for the same stream is dropped and
    // the first goes on undisturbed.
    if (_observers[slot] && _observers[slot]->ns() == observer->ns())
        return;
    stop(slot);
    // If A is observed and B is added, A moves to _heard and reports no more. If C comes before A
    // is removed, A stays heard and B is ended below.
    if (_observers[slot] && !_heard[slot]) {
        _observers[slot]->removeEventListenersOf(this);
        _heard[slot] = std::exchange(_observers[slot], nullptr);
    }
    end(_observers[slot]);
    _observers[slot] = observer;
    observer->addEventListener(Told::DID_DETECT_DELAY, {this, &LiveStreamObserverManager::didDetectDelay});
    observer->addEventListener(Told::DID_DETECT_FAILED_START, {this, &LiveStreamObserverManager::didDetectFailedStart});
    observer->addEventListener(Told::BUFFER_FULL, {this, &LiveStreamObserverManager::bufferFull});
    start(slot);
    // The timer first starts here, as without a stream there is no silence to look into.
    _looks->start();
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
    // The comparison keeps a late removal of an old stream from ending the observer of its
    // successor.
    if (_observers[slot] && _observers[slot]->ns() == stream)
        end(_observers[slot]);
    if (_heard[slot] && _heard[slot]->ns() == stream)  // it may not have been sent all of late
        end(_heard[slot]);
}

void LiveStreamObserverManager::end(Observer& observer)
{
    // The slot is emptied before destroy runs, so code reached from there finds no half-ended
    // observer.
    if (const auto ended = std::exchange(observer, nullptr)) {
        ended->removeEventListenersOf(this);
        ended->destroy();
    }
}

int LiveStreamObserverManager::suspendTimeMsec(Slot slot) const
{
    // While an older stream is still heard, its delay is the one the user notices. A buffer delay
    // of 1.25 s and 0.5 s for composition give 1750 ms; fractions of a millisecond are cut off.
    const auto& observer = _heard[slot] ? _heard[slot] : _observers[slot];
    if (!observer)
        return 0;
    return static_cast<int>((observer->delaySecCauseBuffer() + observer->adjustServerCompositionSec()) * 1000);
}

// Silences

void LiveStreamObserverManager::lookIntoSilences()
{
    for (auto& [name, inquiry] : _inquiries) {
        // An inquiry rests while its stream isn't observed, but stays in the map for when the name
        // returns.
        if (!_core->publishing() || !observing(name))
            inquiry.rest();
    }
    if (!_core->publishing())
        return;
    // Keeps the manager alive to the end of the loop, as handlers run by tellOfLoss might let go
    // of it.
    const auto self = share(this);
    for (const Slot slot : {Presenter, Speaker, Sharing}) {
        const Observer observer = _observers[slot];  // who is told may end it
        if (!observer || !observer->isObserving())
            continue;
        const QString& name = observer->streamName();
        SilenceInquiry& inquiry = inquiryInto(name);
        if (!inquiry.findsLoss(*observer->ns(), doOthersCome(name)))
            continue;
        _core->network()->forgetAnswers();  // it may be the way to its server that is lost
        // Left out is a stream that a listener never got: mayBlameEdge marks that one once the
        // failover asks. The mark is set before tellOfLoss, whose handlers run at once.
        if (observer->hasBeenFilled() || !MyUserData::getInstance()->isListening())
            inquiry.lossReported();  // of others the service hears once it was in vain to start them anew
        observer->tellOfLoss();
    }
}

SilenceInquiry& LiveStreamObserverManager::inquiryInto(const QString& streamName)
{
    // An existing inquiry is returned as it is, so its findings outlast the observer and carry
    // over to a new stream of the same name.
    return _inquiries.try_emplace(streamName, streamName).first->second;
}

LiveStreamObserverManager::Observer LiveStreamObserverManager::observing(const QString& streamName) const
{
    const auto found = std::ranges::find_if(_observers, [&](const Observer& observer) {
        return observer && observer->isObserving() && observer->streamName() == streamName;
    });
    return found == _observers.end() ? nullptr : *found;
}

bool LiveStreamObserverManager::mayBlameEdge(const QString& streamName)
{
    const Observer observer = observing(streamName);
    if (!observer || !inquiryInto(streamName).blamesServer(*observer->ns()))
        return false;
    // A yes counts as the report of the loss, so asking is not free of effect.
    inquiryInto(streamName).lossReported();
    return true;
}

void LiveStreamObserverManager::lookAgain()
{
    // Runs when the publishing state changes, too, since earlier findings say nothing about what
    // is sent from then on.
    for (auto& [name, inquiry] : _inquiries)
        inquiry.forget();
}

// Trouble

void LiveStreamObserverManager::didDetectDelay(StreamObserverEvent& event)
{
    // Without a publishing host, a missing stream is no trouble.
    if (!_core->publishing())
        return;
    if (!MyUserData::getInstance()->isListening()) {
        ClientEventLogger::submit(LiveClientEventNames::WARNING_DELAY_STREAMING,
                                  event.streamName() + u'\t' + wire::texts(event.value()).join(u','));
        // A stream that is merely late goes on, since a replay would interrupt it; only a silent
        // one is played again.
        if (const auto stream = observerOf(event)->ns(); SilenceInquiry::isSilent(*stream))
            stream->play(event.streamName());  // what is lost can't be judged by anybody, and is missed by all
        return;
    }
    ClientEventLogger::noticeStreamingTrouble(event.streamName(), ClientEventLogger::STREAMING_DELAY, event.value());
    startAnew(event);
}

void LiveStreamObserverManager::didDetectFailedStart(StreamObserverEvent& event)
{
    if (!_core->publishing())
        return;
    ClientEventLogger::submit(LiveClientEventNames::WARNING_TIMEOUT_STREAMING_START, event.streamName());
    // Unlike a delay, a failed start is handled alike for those who listen and those who don't.
    startAnew(event);
}

/// All streams, unless only this one is in trouble: the others shall not break off for it.
void LiveStreamObserverManager::startAnew(const StreamObserverEvent& event)
{
    const auto observer = observerOf(event);
    // If the presenter's stream is silent while the speaker's brings data, only the presenter's is
    // played again. If it still receives but lags, or if no other stream comes either, everything
    // is refreshed.
    if (doOthersCome(event.streamName()) && !observer->isReceiving())
        observer->ns()->play(event.streamName());
    else
        _core->startRefreshStreams();
}

bool LiveStreamObserverManager::doOthersCome(const QString& streamName) const
{
    // Streams are told apart by name, and those in _heard don't count.
    return std::ranges::any_of(_observers, [&](const Observer& observer) {
        return observer && observer->streamName() != streamName && observer->isReceiving();
    });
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
        // The failover hears of each stream that is yet to fill; its BUFFER_FULL reaches the same
        // failover through bufferFull.
        if (observer && !observer->hasBeenFilled())
            _edgeFailover->didRefreshed(observer->streamName(), observer->netStreamBufferTime());
    }
}

QStringList LiveStreamObserverManager::ownEdgeBlackList()
{
    // Asking must not create the manager: without one the list is empty.
    return Singletons::exists<LiveStreamObserverManager>() ? getInstance()->_edgeFailover->ownEdgeBlackList()
                                                           : QStringList();
}

void LiveStreamObserverManager::dontWorkRefreshHandlerForDebug(int value)
{
    // The range is checked before the value serves as an index: 0 to 2 pass, and an empty slot is
    // ignored.
    if (value < Presenter || value > Sharing || !_observers[value])
        return;
    _edgeFailover->feignRefreshInVain(_observers[value]->streamName());
}

}  // namespace aulivo
