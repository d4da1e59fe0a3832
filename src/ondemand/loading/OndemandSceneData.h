#pragma once

#include "core/TimeUtils.h"

namespace aulivo {

/// A place in a scene that has a title.
struct OndemandChapterData {
    QString title;
    int time = 0;  ///< milliseconds into the scene

    /// Nobody shows it yet.
    [[nodiscard]] QString timeLabel() const { return TimeUtils::getTimeFromMilliSecond(time); }
};

/// The titles of a recording's scenes, and their chapters.
struct OndemandSceneData {
    QStringList title;
    std::vector<std::vector<OndemandChapterData>> chapter;
};

}  // namespace aulivo
