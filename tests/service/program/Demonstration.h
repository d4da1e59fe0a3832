#pragma once

#include "service/program/Keyboard.h"
#include "service/seminar/Seminar.h"

namespace aulivo::service {

/// A seminar that goes on for ever, and does what people type.
class Demonstration {
public:
    Demonstration(quint16 port, const QString& address, const QString& script);  ///< empty: its own script

private:
    void introduce();

    Seminar _seminar;
    Keyboard _keyboard;
};

}  // namespace aulivo::service
