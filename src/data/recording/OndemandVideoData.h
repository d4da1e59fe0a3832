#pragma once

#include "data/recording/OndemandStreamEventData.h"

namespace aulivo {

struct OndemandStreamData;

/// The stream of presenter or speaker starts or stops.
class OndemandVideoData final : public OndemandStreamEventData {
public:
    explicit OndemandVideoData(const Value& args);

    const QString uid;

    /// The file that an id such as "presenter_0" means, as its server plays it; empty when the list has no such place.
    [[nodiscard]] static QString streamNameOf(const QString& id, const std::vector<OndemandStreamData>& files);
};

}  // namespace aulivo
