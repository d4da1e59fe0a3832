/*
 * Decides whether the user may answer the present poll, and sends the answer to the server. The
 * answer and the mark that it was sent live in LiveQuickEnqueteDataManager, not here, so a new
 * poll or clearAnswerData() opens the way for another one. The outcome is told by events, except
 * to hosts, for whom nothing happens.
 */
#include "business/polls/LiveQuickEnquetePanelModel.h"

#include "business/polls/LiveQuickEnqueteDataManager.h"
#include "business/polls/LiveQuickEnqueteSendAnswerErrorEvent.h"
#include "business/polls/QuickEnquetePanelModelEvent.h"
#include "data/settings/LiveDefine.h"
#include "foundation/users/MyUserData.h"
#include "net/LiveServerConnectionManager.h"

namespace aulivo {
namespace {

const QString REMOTE_METHOD_SEND_ANSWER = u"sendOpinion"_s;

}  // namespace

void LiveQuickEnquetePanelModel::sendAnswer(const QString& answer)
{
    using Told = QuickEnquetePanelModelEvent;
    const auto me = MyUserData::getInstance();
    if (me->asHost())
        return;
    if (me->isObserver()) {
        dispatchEvent(make<LiveQuickEnqueteSendAnswerErrorEvent>(LiveQuickEnqueteSendAnswerErrorEvent::IS_OBSERVER));
        return;
    }
    const auto poll = LiveQuickEnqueteDataManager::getInstance();
    // Both are needed for a refusal: a text that is there and the mark that it was sent. After "2"
    // was sent, "2" again tells the SAME_ANSWER error and "3" the CHANGE_ANSWER error; neither is
    // sent.
    if (!poll->myAnswer().isEmpty() && poll->sentAnswer()) {
        const bool isSame = poll->myAnswer() == answer;
        dispatchEvent(make<Told>(
            isSame ? Told::DID_ERROR_VALIDATION_SAME_ANSWER : Told::DID_ERROR_VALIDATION_CHANGE_ANSWER, answer));
        return;
    }
    // Recorded before sending, without waiting for a confirmation, so a second call is already
    // refused. The index goes along to tell which poll the answer belongs to.
    poll->myAnswer.set(answer);
    poll->sentAnswer.set(true);
    tellCenter(REMOTE_METHOD_SEND_ANSWER, {Value::record({{"uid", me->uid},
                                                          {"ans", answer},
                                                          {"sid", LiveDefine::getInstance()->seminarUserID()},
                                                          {"pid", me->pid},
                                                          {"index", poll->index()}})});
    dispatchEvent(make<Told>(Told::WILL_SEND_ANSWER, answer));
}

void LiveQuickEnquetePanelModel::clearAnswerData()
{
    LiveQuickEnqueteDataManager::getInstance()->initAnswerData();
}

}  // namespace aulivo
