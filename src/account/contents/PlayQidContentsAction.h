#pragma once

#include "account/QidErrorType.h"
#include "account/QidXMLRequestAction.h"
#include "account/contents/QidContentsData.h"

namespace aulivo {

class XMLRequestActionEvent;

/// Starts a content, if the portal allows it just now. Ends in one PlayQidContentsActionEvent unless it is stopped.
class PlayQidContentsAction : public EventSource {
public:
    virtual void run(const std::shared_ptr<QidContentsData>& data) { contentsData = data; }
    virtual void forceStop() { _request = nullptr; }  ///< nothing is opened any more

protected:
    // The steps, in this order
    void doRequestValidContentsAction(bool needTag, bool needUrl);
    virtual void nextValidContents() { doRequestBrowsedAction(); }
    void doRequestBrowsedAction();
    virtual void completeAction() = 0;

    enum Refusal { INVALID_STATUS_PRE = 1, INVALID_STATUS_CLOSE = 2 };
    [[nodiscard]] QString createInvalidMessage(Refusal status) const;
    void succeed();
    void fail(const QString& message);
    void fail(QidErrorType::Server server, QidErrorType::Method method, const QString& reason);

    std::shared_ptr<QidContentsData> contentsData;

private:
    void onDetails(const XMLRequestActionEvent& answer);
    void onBrowsed(const XMLRequestActionEvent& answer);

    std::shared_ptr<QidXMLRequestAction> _request;
};

}  // namespace aulivo
