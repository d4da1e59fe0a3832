#pragma once

#include <QSocketNotifier>

namespace aulivo::service {

/// Ends the program in order when a person or a script interrupts it.
class Ending {
public:
    Ending();
    ~Ending();
    Ending(const Ending&) = delete;
    Ending& operator=(const Ending&) = delete;

private:
    QSocketNotifier _notifier;
};

}  // namespace aulivo::service
