#pragma once

#include <vector>

#include "data/recording/AdaptiveBitrateOndemandStreamData.h"

namespace aulivo {

/// One recorded stream file: presenter, speaker, shared desktop or movie, at one playback speed.
struct OndemandStreamData {
    explicit OndemandStreamData(const Value& entry);
    static std::vector<OndemandStreamData> listOf(const Value& entries);

    /// The entry's file, with the ending that H.264 files have on the server.
    static QString fileName(const Value& entry, const char* h264Ending);
    /// The name by which a server plays a recorded file.
    [[nodiscard]] static QString getStreamName(const QString& fileName);
    [[nodiscard]] bool isPlayedAs(const QString& name) const;  ///< by that name, with or without its container's
    /// The name of the file that an id such as "presenter_0" means; empty when the list has no such place.
    [[nodiscard]] static QString fileOf(const QString& id, const std::vector<OndemandStreamData>& files);

    int id;
    QString streamName;
    double durationSec;
    std::vector<AdaptiveBitrateOndemandStreamData> adaptiveBitrateOndemandStreamDatas;

    [[nodiscard]] bool canUseAdaptiveBitrate() const { return !adaptiveBitrateOndemandStreamDatas.empty(); }
    [[nodiscard]] std::vector<double> resolutionArray() const;
    [[nodiscard]] bool getIsWithinPlayTime(int seekSec) const { return seekSec >= 0 && seekSec <= durationSec - 1; }
};

}  // namespace aulivo
