/*
 * Extends the common start of a content with a call to the gateway, which has to be stopped along
 * with the portal's request.
 */
#pragma once

#include "account/contents/PlayQidContentsAction.h"
#include "core/gateway/AMFGetSessionKeyAction.h"

namespace aulivo {

class AMFGetResultEvent;

/// Starts a live or recorded seminar in this client.
class PlayQidSemContentsAction final : public PlayQidContentsAction {
public:
    void run(const std::shared_ptr<QidContentsData>& data) override;
    void forceStop() override;

protected:
    void nextValidContents() override;
    void completeAction() override;

private:
    void onSessionKey(const AMFGetResultEvent& answer);

    // Set by nextValidContents() and emptied by forceStop(); an answer leaves it in place.
    std::shared_ptr<AMFGetSessionKeyAction> _sessionKeyCall;
};

}  // namespace aulivo
