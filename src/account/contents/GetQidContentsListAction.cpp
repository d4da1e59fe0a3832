/*
 * Asks the portal six questions, one after the other, and joins the answers into one sorted list.
 * run() queues the questions, next() sends the one in front, and onAnswer() files its contents
 * under _live or _recorded before it calls next() again. finish() puts the two parts together and
 * dispatches them. The first request that fails ends the action with an error, and what was
 * gathered until then isn't delivered.
 */
#include "account/contents/GetQidContentsListAction.h"

#include <limits>
#include <ranges>

#include "account/QidErrorType.h"
#include "account/contents/QidContentsUtil.h"
#include "account/login/QidDefine.h"
#include "core/gateway/XMLRequestActionEvent.h"
#include "core/gateway/XMLRequestReasonType.h"

namespace aulivo {
namespace {

using namespace QidContentsUtil;

/// The next live one first, but the newest recording; last are those whose begin isn't known.
double placeOf(const QidContentsData& content, bool isLive)
{
    if (!content.openUnixTime)
        return std::numeric_limits<double>::infinity();
    // The maps sort upwards, so recordings get negative keys: those begun at 1000 and 2000 become
    // -1000 and -2000, and the newer one comes first.
    return isLive ? content.openUnixTime->epochMs : -content.openUnixTime->epochMs;
}

}  // namespace

void GetQidContentsListAction::run()
{
    using namespace QidContentsType;
    _contractId = QidDefine::getInstance()->selectedContractId();
    _questions = {{requestOpenList, TYPE_LIVE},     {requestPreopenList, TYPE_LIVE},
                  {requestOpenList, TYPE_VS_LIVE},  {requestPreopenList, TYPE_VS_LIVE},
                  {requestOpenList, TYPE_ONDEMAND}, {requestOpenList, TYPE_VS_ONDEMAND}};
    next();
}

void GetQidContentsListAction::next()
{
    // Only live ones are subtracted. With a maximum of 50 and 12 live ones, both questions about
    // recordings ask for 38, as the newest of the two kinds are known only once they are merged.
    const int room = MAX_QID_CONTENTS_LENGTH - static_cast<int>(_live.size());
    // Live questions are sent even when there is no room, since a later kind may hold a content
    // that begins sooner. They stand first in the queue, so room is final when the recordings'
    // turn comes.
    if (_questions.empty() || (room <= 0 && !QidContentsType::getIsLive(_questions.front().type))) {
        finish();
        return;
    }
    // A copy, because pop_front() destroys the element.
    const Question question = _questions.front();
    _questions.pop_front();
    const bool isLive = QidContentsType::getIsLive(question.type);
    _request = QidXMLRequestAction::send(
        question.ask(question.type, isLive ? MAX_QID_CONTENTS_LENGTH : room),
        {this, [this, isLive](const XMLRequestActionEvent& answer) { onAnswer(answer, isLive); }});
}

void GetQidContentsListAction::onAnswer(const XMLRequestActionEvent& answer, bool isLive)
{
    if (answer.reason() != XMLRequestReasonType::SUCCESS) {
        dispatchEvent(make<GetQidContentsListActionEvent>(QidErrorType::getErrorMessage(
            QidErrorType::SERVER_PORTAL, QidErrorType::METHOD_REQUEST_CONTENTS_LIST, answer.reason())));
        return;
    }
    for (const XmlNode& element : answer.xml().children({}, u"SubContents"_s)) {
        // An element without a period yields no content and is left out.
        if (const auto content = QidContentsData::create(element))
            (isLive ? _live : _recorded).emplace(placeOf(*content, isLive), content);
    }
    next();
}

void GetQidContentsListAction::finish()
{
    QidContentsList all;
    for (const auto* part : {&_live, &_recorded})
        std::ranges::copy(*part | std::views::values, std::back_inserter(all));
    // Cuts from the end, so the oldest recordings and those without a known begin go first. The
    // minimum keeps resize() from filling a shorter list up with null pointers.
    all.resize(std::min<std::size_t>(all.size(), MAX_QID_CONTENTS_LENGTH));
    dispatchEvent(make<GetQidContentsListActionEvent>(all));
}

}  // namespace aulivo
