#include "account/contents/GetQidContentsListAction.h"

#include <limits>

#include "account/QidErrorType.h"
#include "account/contents/QidContentsUtil.h"
#include "account/login/QidDefine.h"
#include "core/gateway/XMLRequestActionEvent.h"
#include "core/gateway/XMLRequestReasonType.h"

namespace aulivo {
namespace {

using namespace QidContentsUtil;

/// When it begins; contents of which that isn't known come last in either order.
double beginOf(const std::shared_ptr<QidContentsData>& content, double unknown)
{
    return content->openUnixTime ? content->openUnixTime->epochMs : unknown;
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
    const int room = MAX_QID_CONTENTS_LENGTH - static_cast<int>(_live.size());
    if (_questions.empty() || (room <= 0 && !QidContentsType::getIsLive(_questions.front().type))) {
        finish();
        return;
    }
    const Question question = _questions.front();
    _questions.pop_front();
    const bool isLive = QidContentsType::getIsLive(question.type);
    _request = make<QidXMLRequestAction>();
    _request->addEventListener(
        XMLRequestActionEvent::REQUEST_FINISH,
        {this, [this, isLive](const XMLRequestActionEvent& answer) { onAnswer(answer, isLive); }});
    _request->run(question.ask(question.type, isLive ? MAX_QID_CONTENTS_LENGTH : room));
}

void GetQidContentsListAction::onAnswer(const XMLRequestActionEvent& answer, bool isLive)
{
    if (answer.reason() != XMLRequestReasonType::SUCCESS) {
        dispatchEvent(make<GetQidContentsListActionEvent>(QidErrorType::getErrorMessage(
            QidErrorType::SERVER_PORTAL, QidErrorType::METHOD_REQUEST_CONTENTS_LIST, answer.reason())));
        return;
    }
    for (const XmlNode& element : answer.xml().children({}, u"SubContents"_s)) {
        if (const auto content = QidContentsData::create(element))
            (isLive ? _live : _recorded).push_back(content);
    }
    next();
}

void GetQidContentsListAction::finish()
{
    constexpr double never = std::numeric_limits<double>::infinity();
    std::ranges::stable_sort(_live, {}, [](const auto& content) { return beginOf(content, never); });
    std::ranges::stable_sort(_recorded, std::greater(), [](const auto& content) { return beginOf(content, -never); });
    QidContentsList all = _live;
    all.insert(all.end(), _recorded.begin(), _recorded.end());
    all.resize(std::min<std::size_t>(all.size(), MAX_QID_CONTENTS_LENGTH));
    dispatchEvent(make<GetQidContentsListActionEvent>(all));
}

}  // namespace aulivo
