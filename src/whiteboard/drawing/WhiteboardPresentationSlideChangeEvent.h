#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The board has another slide, or none.
class WhiteboardPresentationSlideChangeEvent final : public EventClass<WhiteboardPresentationSlideChangeEvent> {
public:
    static inline const QString DID_CHANGE_PRESENTATION_SLIDE = u"didChangePresentationSlide"_s;

    WhiteboardPresentationSlideChangeEvent() : EventClass(DID_CHANGE_PRESENTATION_SLIDE) {}
};

}  // namespace aulivo
