#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The page that is shown has another comment.
class PresentationWhiteboardComponentModelEvent final : public EventClass<PresentationWhiteboardComponentModelEvent> {
public:
    static inline const QString DID_CHANGE_IMAGE_COMMENT = u"didChangeImageComment"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
