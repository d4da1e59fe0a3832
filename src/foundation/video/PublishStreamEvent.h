/*
 * Adds no data of its own to the base class: a listener tells a completed creation from the error
 * cases by the type string that the constructor passes on.
 */
#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

class PublishStreamEvent final : public EventClass<PublishStreamEvent> {
public:
    static inline const QString DID_COMPLETE_CREATION_STREAM = u"didCompleteCreationStream"_s;
    static inline const QString DID_ERROR_CREATION_WHILE_DISCONNECT = u"didErrorCreationWhileDisconnect"_s;
    static inline const QString DID_ERROR_ALREADY_PUBLISHING = u"didErrorAlreadyPublishing"_s;
    static inline const QString DID_ERROR_ALREADY_UNPUBLISHING = u"didErrorAlreadyUnpublishing"_s;

    explicit PublishStreamEvent(const QString& type) : EventClass(type) {}
};

}  // namespace aulivo
