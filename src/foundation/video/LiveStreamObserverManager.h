#pragma once

#include <array>
#include <map>

#include "data/ComponentModel.h"
#include "foundation/video/LiveStreamObserver.h"
#include "foundation/video/SilenceInquiry.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class EdgeFailover;
class LiveCore;
class StreamObserverEvent;

/// Holds one observer for each kind of stream in the live room, and does something about the trouble that they report:
/// streams of those who only watch are refreshed, hosts and the speaker are left to their own judgement.
class LiveStreamObserverManager final : public Singleton<LiveStreamObserverManager, ComponentModel> {
public:
    using Observer = std::shared_ptr<LiveStreamObserver>;
    using Stream = std::shared_ptr<PlayStream>;

    using Singleton::Singleton;

    // The taken one is observing from now on. What was observed before counts as heard until it is removed. One for the
    // stream that is watched already isn't taken.
    void addPresenterObserver(const Observer& observer) { add(Presenter, observer); }
    void addSpeakerObserver(const Observer& observer) { add(Speaker, observer); }
    void addSharingObserver(const Observer& observer) { add(Sharing, observer); }

    void startPresenterObserver() { start(Presenter); }
    void startSpeakerObserver() { start(Speaker); }
    void startSharingObserver() { start(Sharing); }

    void stopPresenterObserver() { stop(Presenter); }
    void stopSpeakerObserver() { stop(Speaker); }
    void stopSharingObserver() { stop(Sharing); }

    // Unless it watches another stream by now
    void removePresenterObserver(const Stream& stream) { removeFrom(Presenter, stream); }
    void removeSpeakerObserver(const Stream& stream) { removeFrom(Speaker, stream); }
    void removeSharingObserver(const Stream& stream) { removeFrom(Sharing, stream); }

    void destroy() override;

    /// The user misses something: however long it has been looked for in vain, it is looked for at once.
    void lookAgain();

    /// How much later than it could the user sees these streams, in whole milliseconds; 0 without such a stream.
    [[nodiscard]] int presenterStreamSuspendTimeMsec() const { return suspendTimeMsec(Presenter); }
    [[nodiscard]] int speakerStreamSuspentTimeMsec() const { return suspendTimeMsec(Speaker); }

    /// Edges that brought no stream in the present seminar.
    [[nodiscard]] static QStringList ownEdgeBlackList();
    /// As if a refresh had not brought back the presenter's (0), the speaker's (1) or the desktop's (2) stream.
    void dontWorkRefreshHandlerForDebug(int value);

protected:
    void initialize() override;

private:
    enum Slot { Presenter, Speaker, Sharing };

    void add(Slot slot, const Observer& observer);
    void start(Slot slot);
    void stop(Slot slot);
    void removeFrom(Slot slot, const Stream& stream);
    void end(Observer& observer);
    [[nodiscard]] int suspendTimeMsec(Slot slot) const;

    void lookIntoSilences();
    [[nodiscard]] SilenceInquiry& inquiryInto(const QString& streamName);
    [[nodiscard]] Observer observing(const QString& streamName) const;  ///< none if nobody does
    [[nodiscard]] bool mayBlameEdge(const QString& streamName);
    void didDetectDelay(StreamObserverEvent& event);
    void didDetectFailedStart(StreamObserverEvent& event);
    void bufferFull(StreamObserverEvent& event);
    void didRequestRefreshStreams();
    void startAnew(const StreamObserverEvent& event);
    [[nodiscard]] bool doOthersCome(const QString& streamName) const;

    std::array<Observer, 3> _observers;
    std::array<Observer, 3> _heard;                // while the observed stream has yet to take over; mostly none
    std::map<QString, SilenceInquiry> _inquiries;  // by streams' names
    std::shared_ptr<Timer> _looks = make<Timer>(500);
    std::shared_ptr<LiveCore> _core;
    std::shared_ptr<EdgeFailover> _edgeFailover;
};

}  // namespace aulivo
