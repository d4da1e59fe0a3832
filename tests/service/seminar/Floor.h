#pragma once

#include "service/seminar/Stage.h"

namespace aulivo::service {

/// How members of the audience ask for the floor, get it and give it back.
class Floor {
public:
    Floor(Center& center, Stage& stage, Script& script);

private:
    void offer(const QString& name);
    void callOn(const QString& name);
    void allow(const QString& name, bool startsByItself);
    void start(const Person& person);
    void refuse(const QString& name);
    void request(const Person& person);
    void withdraw(const Person& person);
    void forget(const Person& person);

    Center& _center;
    Stage& _stage;
    QStringList _waiting;  // names, in the order in which they asked
};

}  // namespace aulivo::service
