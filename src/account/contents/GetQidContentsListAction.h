#pragma once

#include <deque>
#include <map>

#include "account/QidXMLRequestAction.h"
#include "account/contents/GetQidContentsListActionEvent.h"

namespace aulivo {

class XMLRequestActionEvent;

/// Gathers the account's contents from the portal, kind by kind: the next live ones first, then the newest recordings.
/// Ends in one GetQidContentsListActionEvent unless it is dropped.
class GetQidContentsListAction final : public EventSource {
public:
    void run();
    [[nodiscard]] const QString& contractId() const { return _contractId; }  ///< whose contents these are

private:
    struct Question {
        HttpRequest (*ask)(const QString& type, int results);
        QString type;
    };

    void next();
    void onAnswer(const XMLRequestActionEvent& answer, bool isLive);
    void finish();

    QString _contractId;
    std::deque<Question> _questions;
    std::shared_ptr<QidXMLRequestAction> _request;

    using InOrder = std::multimap<double, std::shared_ptr<QidContentsData>>;  // equal ones stay as the portal sent them
    InOrder _live;
    InOrder _recorded;
};

}  // namespace aulivo
