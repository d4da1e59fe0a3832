#pragma once

#include "walk/Guest.h"

namespace aulivo::testing {

/// Called at each state that a user may stop to look at.
using Look = std::function<void(const QString& state)>;

/// A way through the client, each with a new one.
struct Journey {
    QString name;
    void (*go)(Guest& client, const Look& look);
};

[[nodiscard]] const std::vector<Journey>& journeys();           ///< all of them
[[nodiscard]] const std::vector<Journey>& recordingJourneys();  ///< those into recordings and documents
[[nodiscard]] const std::vector<Journey>& menuJourneys();       ///< those to what the main menu offers

}  // namespace aulivo::testing
