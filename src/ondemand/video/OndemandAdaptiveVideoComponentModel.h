#pragma once

#include "ondemand/video/OndemandVideoComponentModel.h"

namespace aulivo {

class AdaptiveBitrateDynamicStream;
class AdaptiveBitrateDynamicStreamEvent;

/// A recorded stream that the server may hold in several bitrates. With a CDN it changes over between them by itself,
/// or stays with what the user chose. Choices and limits last as long as the model, whatever it plays next.
class OndemandAdaptiveVideoComponentModel : public OndemandVideoComponentModel {
public:
    [[nodiscard]] bool canUseAdaptiveBitrate() const { return adaptiveStream() != nullptr; }

    // What the user chooses
    void switchToStreamResolution(int resolution);
    void switchToLowest();
    void autoAdaptiveBitrate();

    [[nodiscard]] double currentResolution() const;  ///< 0 without such a stream; nobody asks yet
    [[nodiscard]] bool manualSwitchMode() const;

    // What the layout allows
    void setResolutionLimit(double limitResolution);         ///< 0: none
    void clearResolutionLimit(double changeResolution = 0);  ///< and goes over to that resolution; 0: doesn't

protected:
    using OndemandVideoComponentModel::OndemandVideoComponentModel;

    [[nodiscard]] std::shared_ptr<PlayStream> createNetStream() override;
    void playStream(const QString& name) override;
    void closeNetStream() override;

private:
    [[nodiscard]] std::shared_ptr<AdaptiveBitrateDynamicStream> adaptiveStream() const;
    void passOnBitRate(const AdaptiveBitrateDynamicStreamEvent& event);

    // For the next stream
    bool _previousManualMode = false;
    double _previousAutoBitrate = 0;
    double _previousBitResolution = 0;  // that the user chose; 0: automatic
    double _previousUpperLimitResolution = 0;
};

}  // namespace aulivo
