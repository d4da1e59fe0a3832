#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// How the server stands from which the movie comes.
class LiveMovieServerConnectEvent final : public EventClass<LiveMovieServerConnectEvent> {
public:
    static inline const QString SUCCESS_CONNECT = u"successConnect"_s;  ///< streams can be made for the present movie
    static inline const QString ERROR_CONNECT = u"errorConnect"_s;
    static inline const QString ILLEGAL_CLOSE = u"illegalClose"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
