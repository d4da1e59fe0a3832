#pragma once

#include "walk/Client.h"

namespace aulivo::testing {

/// Called at each state that a user may stop to look at.
using Look = std::function<void(const QString& state)>;

/// A way through the client, each with a new one.
struct Journey {
    QString name;
    void (*go)(Client& client, const Look& look);
};

[[nodiscard]] const std::vector<Journey>& journeys();

}  // namespace aulivo::testing
