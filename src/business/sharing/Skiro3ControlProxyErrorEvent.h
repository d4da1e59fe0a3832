/*
 * Names four ways in which reaching the tool or starting a sharing fails, with the text and id of
 * the Error where there was one.
 */
#pragma once

#include "runtime/event/ErrorEvent.h"

namespace aulivo {

/// The sharing tool can't be reached or refuses.
class Skiro3ControlProxyErrorEvent final : public EventClass<Skiro3ControlProxyErrorEvent, ErrorEvent> {
public:
    // The tool itself has answered no.
    static inline const QString DID_ERROR_SHOW_CAPTURE_FRAME = u"didErrorShowCaptureFrame"_s;
    // Raised before anything is sent to the tool.
    static inline const QString DID_ERROR_CREATE_SHARING_SETTINGS = u"didErrorCreateSharingSettings"_s;
    // The own channel name is taken.
    static inline const QString DID_ERROR_ALREADY_CONNECTED_BY_OTHER_CLIENT =
        u"didErrorAlreadyConnectedByOtherClient"_s;
    static inline const QString DID_ERROR_CONNECT_TO_SHARING = u"didErrorConnectToSharing"_s;

    explicit Skiro3ControlProxyErrorEvent(const QString& type, const QString& text = {}, int id = 0)
        : EventClass(type, text, id)
    {
    }
};

}  // namespace aulivo
