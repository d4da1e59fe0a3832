#pragma once

/// Measures how well a live seminar arrives, and tells the service once a minute.
namespace aulivo::ClientInfoAnalyzeManager {

void start();  ///< when it runs already, its minute begins anew
void stop();   ///< what was measured since the last line is dropped

}  // namespace aulivo::ClientInfoAnalyzeManager
