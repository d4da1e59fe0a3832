#pragma once

#include "walk/Guest.h"

namespace aulivo::testing {

/// The client of somebody who opens what the service keeps: a "recording" of two scenes, which has no streams, a
/// "document" of two pages, a recording that is "guarded" by the password "open", one whose streams a "cdn" brings,
/// and some that can't be entered: "private", "lost" and "lost-document".
class Viewer final : public Guest {
public:
    explicit Viewer(const QString& storage = {}, quint16 port = 0);

    void followLink(const QString& key);  ///< which somebody else has opened
    void endPlaying();                    ///< with the bar's button

    [[nodiscard]] static QString question();  ///< of the alert that waits for an answer

    /// Once those have gone that are about to.
    [[nodiscard]] bool holdsNoConnection();
};

}  // namespace aulivo::testing
