#pragma once

#include "runtime/object/Singleton.h"

#include <QString>

namespace aulivo {

/// What the whole client knows about itself and the invocation that it follows.
class MainModelLocator final : public Singleton<MainModelLocator> {
public:
    using Singleton::Singleton;

    QString applicationName;
    QString applicationVersion;
    bool runCompleted = false;          ///< the start-up has ended
    bool applicationActivation = true;  ///< the client is in the foreground
    QString locale;

    // The present invocation
    QString invokeType;  ///< an InvokeType; empty: none
    QString amfURL;      ///< the gateway; empty: none was named
    QString sessionKey;
    QString screenName;  ///< the user's name in a live seminar
    bool autoRun = false;
};

}  // namespace aulivo
