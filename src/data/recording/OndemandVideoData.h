#pragma once

#include "data/recording/OndemandStreamEventData.h"

namespace aulivo {

/// The stream of presenter or speaker starts or stops.
class OndemandVideoData final : public OndemandStreamEventData {
public:
    explicit OndemandVideoData(const Value& args);

    const QString uid;
};

}  // namespace aulivo
