/*
 * Dispatches one event for each trouble with a picture, joining its address and the description
 * into a single text, such as "a.png (no code)" when the caller gives no description.
 */
#pragma once

#include "data/whiteboard/WhiteboardViewportErrorEvent.h"
#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// Tells, with WhiteboardViewportErrorEvents, which pictures of pages made trouble.
class WhiteboardViewportErrorManager final : public Singleton<WhiteboardViewportErrorManager, EventSource> {
public:
    using Singleton::Singleton;

    void submitError(WhiteboardViewportErrorEvent::ErrorType type, const QString& url,
                     const QString& description = u"(no code)"_s)
    {
        dispatchEvent(make<WhiteboardViewportErrorEvent>(type, u"%1 (%2)"_s.arg(url, description)));
    }
};

}  // namespace aulivo
