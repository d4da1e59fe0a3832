#pragma once

#include <limits>

#include "runtime/value/Value.h"

namespace aulivo {

/// Whether a desktop is shared, and which.
class DesktopSharingStatusData final : public Object {
public:
    static std::shared_ptr<DesktopSharingStatusData> create(const Value& data);  ///< none for no data

    // Unset while nothing is shared
    bool activation = false;
    QString key;  ///< also the name of its stream
    QString name;
    bool useAsMultiCamera = false;  ///< the presenter's picture stays beside it
    double captureWidth = std::numeric_limits<double>::quiet_NaN();
    double captureHeight = std::numeric_limits<double>::quiet_NaN();
    double bitrate = std::numeric_limits<double>::quiet_NaN();
    double framerate = std::numeric_limits<double>::quiet_NaN();
};

}  // namespace aulivo
