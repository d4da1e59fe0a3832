#pragma once

#include "data/recording/SpeedPlaybackData.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// The speeds at which the present recording can be played, the normal one first.
class SpeedPlaybackModel final : public Singleton<SpeedPlaybackModel> {
public:
    using Singleton::Singleton;

    /// Takes the further speeds and the normal streams; writes "speed" 1 into the latter.
    void setData(const Value& data, Value originData);

    [[nodiscard]] bool canUseSpeedPlayback() const { return _speeds.size() > 1; }
    [[nodiscard]] std::vector<double> speedPlaybackTypes() const;
    [[nodiscard]] const SpeedPlaybackData* getSpeedPlaybackData(
        double playScale) const;  ///< none for a speed not offered
    [[nodiscard]] const std::vector<SpeedPlaybackData>& getAllSpeedPlaybackDatas() const { return _speeds; }

private:
    std::vector<SpeedPlaybackData> _speeds;
};

}  // namespace aulivo
