#pragma once

#include <QString>

#include "runtime/object/Singleton.h"

namespace aulivo {

/// Tells the server of a recording when it is watched, and by whom.
class OndemandViewingLogger final : public Singleton<OndemandViewingLogger> {
public:
    using Singleton::Singleton;

    QString myUserName;                                 ///< as entered
    void initialize() override { myUserName.clear(); }  ///< the viewer has gone

    // Dropped while there is no connection
    void submitStartLog(double restMilliSecond, double scale);  ///< `rest`: of the scene
    void submitPauseLog();
};

}  // namespace aulivo
