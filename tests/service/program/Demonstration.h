#pragma once

#include <QSocketNotifier>

#include "service/seminar/Seminar.h"

namespace aulivo::service {

/// A seminar that goes on for ever, and does what people type.
class Demonstration {
public:
    Demonstration(quint16 port, const QString& script);  ///< empty: its own script

private:
    void introduce();
    void readKeyboard();
    void obey(const QString& line);

    Seminar _seminar;
    QSocketNotifier _keyboard;
};

}  // namespace aulivo::service
