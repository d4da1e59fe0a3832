#pragma once

#include "service/seminar/Center.h"
#include "service/seminar/Script.h"

namespace aulivo::service {

/// What holds for the whole room: who may chat, which layout is shown, whether it is recorded, and so on.
class RoomStatus {
public:
    RoomStatus(Center& center, Script& script);

    void set(const QString& what, const Value& value);  ///< by its name in scripts
    [[nodiscard]] Value get(const QString& what) const { return _places[placeOf(what)]; }
    void compute(const QString& what, std::function<Value()> value);  ///< each time a client gets it
    [[nodiscard]] Value toList() const;                               ///< as clients get it

private:
    [[nodiscard]] static int placeOf(const QString& what);

    Center& _center;
    Value _places;
    std::map<int, std::function<Value()>> _computed;
};

}  // namespace aulivo::service
