#pragma once

namespace aulivo {

/// Who does what to a seminar's board.
struct LiveWhiteboardOperationUtil {
    /// Hosts may, speakers too unless it is `onlyHost`; nobody while turning the pages just here.
    [[nodiscard]] static bool enabledMulticastData(bool onlyHost = false);
    /// What somebody else has done: hosts and speakers have drawn their own things already. Never out of sync.
    [[nodiscard]] static bool getIsRemoteData(double id);
};

}  // namespace aulivo
