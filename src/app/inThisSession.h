#pragma once

#include "app/MainModelLocator.h"
#include "runtime/event/EventHandler.h"

namespace aulivo {

/// For alerts whose answer has a consequence: drops the answer once the client has gone on to another session.
[[nodiscard]] inline EventHandler inThisSession(const EventHandler& onClose)
{
    return [onClose, start = MainModelLocator::getInstance()->startCount](Event& event) {
        if (start == MainModelLocator::getInstance()->startCount)
            onClose(event);
    };
}

}  // namespace aulivo
