#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// How the loading of a page's background goes.
class ImageLoadResultEvent final : public EventClass<ImageLoadResultEvent> {
public:
    static inline const QString WILL_LOAD = u"willLoad"_s;
    static inline const QString DID_SUCCESS_LOAD = u"didSuccessLoad"_s;
    static inline const QString DID_ERROR_LOAD = u"didErrorLoad"_s;

    explicit ImageLoadResultEvent(const QString& type) : EventClass(type) {}
};

}  // namespace aulivo
