#pragma once

#include <QSocketNotifier>

#include "service/seminar/Script.h"

namespace aulivo::service {

/// Plays what people type. "help" lists what the script can say.
class Keyboard {
public:
    explicit Keyboard(Script& script);

private:
    void read();
    void obey(const QString& line);

    Script& _script;
    QSocketNotifier _notifier;
};

}  // namespace aulivo::service
