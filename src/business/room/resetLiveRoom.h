#pragma once

namespace aulivo {

/// Forgets the last live seminar, ahead of the login to the next one.
void resetLiveRoom();

}  // namespace aulivo
