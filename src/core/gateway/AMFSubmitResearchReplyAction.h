/*
 * Sends the answers as they are given, between the public key and the rehearsal flag.
 */
#pragma once

#include "core/gateway/AMFAction.h"

namespace aulivo {

/// Delivers the answers to a questionnaire.
class AMFSubmitResearchReplyAction final : public AMFAction {
public:
    // doAMF sends these numbers themselves, so changing one changes the request.
    enum class EnqueteType { Before = 1, During = 2, After = 3 };

    AMFSubmitResearchReplyAction() : AMFAction("submitResearchReply") {}

    void doAMF(const QString& amfURL, const QString& publicKey, const Value& submitObject, bool isRehearsal,
               EnqueteType enqueteType)
    {
        run(amfURL, {publicKey, submitObject, isRehearsal, static_cast<int>(enqueteType)});
    }
};

}  // namespace aulivo
