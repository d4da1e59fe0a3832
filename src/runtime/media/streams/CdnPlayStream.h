#pragma once

#include "runtime/media/streams/PlayStream.h"

namespace aulivo {

/// Plays from a content delivery network. An edge fetches a live stream only for those who subscribe to it, so that
/// comes first; closing the stream ends the subscription.
class CdnPlayStream : public PlayStream {
public:
    explicit CdnPlayStream(std::shared_ptr<RtmpConnection> connection) : PlayStream(std::move(connection)) {}
    ~CdnPlayStream() override;

    using PlayStream::play;
    void play(const QString& name, PlayRange range = {}, bool reset = true) override;
    void close() override;
    [[nodiscard]] bool isAwaited() const override;

protected:
    void initialize() override;

private:
    void subscribeTo(const QString& name);  ///< in place of the last one; empty: to none
    void subscribed();                      ///< or the edge doesn't answer

    QString _subscription;
    std::function<void()> _whenSubscribed;  // while the edge's answer is awaited
    Schedule::Ticket _timeOut = 0;
};

}  // namespace aulivo
