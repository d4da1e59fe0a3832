#pragma once

#include "data/recording/OndemandEventData.h"

namespace aulivo {

/// The video of one stream goes off or on. The stream has another file for each playback speed.
class OndemandVideoStatusDataForPid final : public OndemandEventData {
public:
    explicit OndemandVideoStatusDataForPid(const Value& args);

    // Nothing for a speed at which there is no such file
    [[nodiscard]] QString getPid(double playScale) const;  ///< the file, as its server plays it
    [[nodiscard]] bool getFlg(double playScale) const { return _isOff && !getPid(playScale).isEmpty(); }

private:
    struct File {
        double speed;
        QString pid;
    };

    void makeVideoStatusDataForPids(const QString& streamId);

    const bool _isOff;
    std::vector<File> _files;
};

}  // namespace aulivo
