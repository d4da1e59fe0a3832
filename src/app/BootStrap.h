#pragma once

#include "runtime/event/EventSource.h"

namespace aulivo {

/// Gets the client ready to show its first screen: language, texts, version. Ends with "complete" or "failed".
class BootStrap final : public EventSource {
public:
    static inline const QString COMPLETE = QStringLiteral("complete");
    static inline const QString FAILED = QStringLiteral("failed");

    void run();  ///< skins are there when it returns, the rest follows

private:
    void loadBuildVersion();
};

}  // namespace aulivo
