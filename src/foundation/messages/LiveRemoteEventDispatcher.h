#pragma once

#include "core/DelayEventDispatcher.h"
#include "core/Notification.h"
#include "foundation/messages/RemoteEvent.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class LiveCommunicationStreamListener;
class LiveNetConnectionEventListener;

/// Where everybody listens for RemoteEvents. Those who only watch see the presenter and the speaker later than the
/// servers' messages arrive, so events that belong to a picture are held back until it is shown, there is later news
/// about the same thing, or the seminar ends. What is still held when it has been left is dropped.
class LiveRemoteEventDispatcher final : public Singleton<LiveRemoteEventDispatcher, DelayEventDispatcher> {
public:
    using Singleton::Singleton;

    // Where remote events come from; each counts once and is held until it is removed
    void addNetConnectionEventListener(const std::shared_ptr<LiveNetConnectionEventListener>& listener);
    void removeNetConnectionEventListener(const std::shared_ptr<LiveNetConnectionEventListener>& listener);
    void addCommunicationStreamListener(const std::shared_ptr<LiveCommunicationStreamListener>& listener);
    void removeCommunicationStreamListener(const std::shared_ptr<LiveCommunicationStreamListener>& listener);
    void allRemoveEventListener();  ///< events that are held still come
    [[nodiscard]] bool hasSources() const { return !_sources.empty(); }

    /// How many milliseconds the streams run behind, asked as long as an event may have to wait. None: they don't.
    struct StreamDelays {
        double presenter = 0;
        double speaker = 0;
    };
    void setStreamDelays(std::function<StreamDelays()> source) { _streamDelays = std::move(source); }

protected:
    void initialize() override;
    [[nodiscard]] bool hasToFollow(const Event& later, const Event& earlier) const override;

private:
    void add(const std::shared_ptr<EventSource>& source, const QStringList& types);
    void remove(std::shared_ptr<EventSource> source);
    void take(RemoteEvent& event);
    void send(const QString& type, const Value& value);
    [[nodiscard]] StreamDelays streamDelays() const;
    void logQuestionnaire(const RemoteEvent& event) const;
    void onDidDisconnectSeminar();

    std::vector<std::shared_ptr<EventSource>> _sources;
    std::function<StreamDelays()> _streamDelays;
};

}  // namespace aulivo
