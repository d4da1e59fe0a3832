#pragma once

#include "foundation/video/StreamObserver.h"

namespace aulivo {

/// Watches a stream of the live room. A stream of several bitrates that falls behind first has to do with a lower one.
class LiveStreamObserver : public StreamObserver {
public:
    /// The narrow delay is for those who talk with a speaker.
    LiveStreamObserver(std::shared_ptr<PlayStream> netStream, QString name, double nsBufferTime,
                       double maxDelayTime = 5, double maxDelayTimeNarrow = 1.5, double startTimeout = 5);

    [[nodiscard]] double netStreamBufferTime() const { return nsBufferTime(); }
    [[nodiscard]] bool isReceiving() const;  ///< sound or picture, in the last second
    void tellOfLoss();                       ///< its silence has turned out to be a trouble
    [[nodiscard]] double adjustServerCompositionSec() const override;
    [[nodiscard]] static double serverCompositionSec(bool isOnCdn) { return isOnCdn ? 1 : 0.5; }

protected:
    void initialize() override;
    [[nodiscard]] bool maySendNothing() const override { return true; }
    [[nodiscard]] double maxDelayTime() const override;
    void didBufferFull() override;
    void didKeepBufferTime() override;
    [[nodiscard]] bool refreshable() override { return !stepDown(); }

private:
    bool stepDown();  ///< to a lower bitrate, if there is one
    [[nodiscard]] QString describe() const;

    double _maxDelayTimeNarrow;
};

}  // namespace aulivo
