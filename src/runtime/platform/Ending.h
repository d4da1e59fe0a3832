#pragma once

#include <QSocketNotifier>

namespace aulivo {

/// Ends the program in order when it is told to go: by a person at its terminal, or because the desktop's session ends.
/// Who tells it twice doesn't want to wait. So does it when the display has gone for good, or something else ends the
/// process with `exit`.
class Ending {
public:
    Ending();
    ~Ending();
    Ending(const Ending&) = delete;
    Ending& operator=(const Ending&) = delete;

private:
    QSocketNotifier _notifier;
};

}  // namespace aulivo
