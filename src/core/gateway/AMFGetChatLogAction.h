#pragma once

#include "core/gateway/AMFAction.h"

namespace aulivo {

/// The chat messages of one participant.
class AMFGetChatLogAction final : public AMFAction {
public:
    AMFGetChatLogAction() : AMFAction("getChatLog") {}

    void doAMF(const QString& amfURL, const QString& publicKey, const QString& targetSeminarUserId, bool isRehearsal)
    {
        run(amfURL, {publicKey, targetSeminarUserId, isRehearsal});
    }
};

}  // namespace aulivo
