/*
 * Fills in the state of the room through a chain of questions to the center server, each sent only
 * when the one before is answered. A handler is registered, the method is called, and _stopWaiting
 * keeps how to take that handler away again. Each answer removes its handler, dispatches a
 * progress event and leads to the next question, chosen by role and settings. destroy() breaks the
 * chain wherever it has got to.
 */
#include "foundation/join/InitializeLiveAction.h"

#include "core/DebugTrace.h"
#include "data/settings/LiveDefine.h"
#include "foundation/LiveModels.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/join/InitializeLiveActionEvent.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"

namespace aulivo {

using Progress = InitializeLiveActionEvent;
using Model = LiveModels::Model;

// Waiting for answers

/// The answer reaches this action behind those who turn it into a remote event.
void InitializeLiveAction::ask(const QString& method, Answered next)
{
    // An error answer is handed on as a default Value, so the chain goes on instead of stopping.
    const ConnectionProxy::ResultHandler handler = {this, [=, this](const ConnectionProxy::Answer& answer) {
                                                        // Must come before the next step: that one may ask a
                                                        // new question and put its own removal into
                                                        // _stopWaiting, which a later call here would carry
                                                        // out at once.
                                                        stopWaiting();
                                                        (this->*next)(answer.isError ? Value() : answer.value);
                                                    }};
    _center->addResultHandler(method, handler);
    call(method, [=, this] { _center->removeResultHandler(method, handler); });
}

/// Whoever hears the answer is registered already.
void InitializeLiveAction::call(const QString& method, std::function<void()> stopWaiting)
{
    _stopWaiting = std::move(stopWaiting);
    // A listener of the last progress event may have called destroy(), yet the step still goes on
    // to its next question. The handler just registered for it is then removed and nothing is
    // sent.
    if (_isDestroyed)
        this->stopWaiting();
    else
        _center->calling(method);
}

void InitializeLiveAction::stopWaiting()
{
    // Emptied before the call, so a second stopWaiting() does nothing.
    if (const auto stop = std::exchange(_stopWaiting, nullptr))
        stop();
}

void InitializeLiveAction::received(const QString& eventType)
{
    dispatchEvent(make<Progress>(eventType));
}

void InitializeLiveAction::destroy()
{
    // It is not set back: a later run() would still dispatch its first event but send no question.
    _isDestroyed = true;
    stopWaiting();
}

// The questions

void InitializeLiveAction::run()
{
    received(Progress::WILL_START_INITIALIZE_SEMINAR_ACTION);
    LiveModels::current()->start(Model::OfEveryJoin);
    ask(u"getProhibitChatList"_s, &InitializeLiveAction::didReceiveProhibitChatList);
}

void InitializeLiveAction::didReceiveProhibitChatList(const Value& result)
{
    LiveModels::current()->setProhibitChatList(ProhibitChatListData::create(result));
    received(Progress::DID_RECEIVE_PROHIBIT_CHAT_LIST);
    const auto define = LiveDefine::getInstance();
    // With optionAudienceRemarking() true and disabledRandomPlay() false, a host takes the detour
    // through getAudienceForRandom. Audience members go straight on, whatever the options say.
    if (MyUserData::getInstance()->asHost() && define->optionAudienceRemarking() && !define->disabledRandomPlay())
        requestRandomPlayList();
    else
        requestQuickEnqueteStatus();
}

void InitializeLiveAction::requestRandomPlayList()
{
    LiveModels::current()->start(Model::AudienceRandom);
    ask(u"getAudienceForRandom"_s, &InitializeLiveAction::didReceiveRandomPlayList);
}

void InitializeLiveAction::didReceiveRandomPlayList(const Value& /*result*/)
{
    received(Progress::DID_RECEIVE_RANDOMPLAY_LIST);
    requestQuickEnqueteStatus();
}

/// The server answers with a call of its own, which may be held back like any other remote event.
void InitializeLiveAction::requestQuickEnqueteStatus()
{
    LiveModels::current()->start(Model::QuickEnqueteDataManager);
    const auto remote = LiveRemoteEventDispatcher::getInstance();
    const EventHandler handler = {this, &InitializeLiveAction::didReceiveQuickEnqueteStatus};
    // Registered before the question is sent, so a quick answer is not missed. The first such
    // event ends the step, whatever caused it.
    remote->addEventListener(RemoteEvent::UPDATE_QUICK_ENQUETE_STATUS, handler);
    call(u"getOpinionaireStatus"_s,
         [=] { remote->removeEventListener(RemoteEvent::UPDATE_QUICK_ENQUETE_STATUS, handler); });
}

void InitializeLiveAction::didReceiveQuickEnqueteStatus()
{
    // ask() does this for its own answers; this handler was registered directly, so it has to do
    // it itself.
    stopWaiting();
    received(Progress::DID_RECEIVE_QUICK_ENQUETE_STATUS);
    ask(u"getRoomStatus"_s, &InitializeLiveAction::didReceiveRoomStatus);
}

void InitializeLiveAction::didReceiveRoomStatus(const Value& /*result*/)
{
    received(Progress::DID_RECEIVE_ROOM_STATUS);
    // The flag is read only now, after the handlers ahead of this one have had the room status.
    if (MyUserData::getInstance()->asHost() || LiveRoomDataManager::getInstance()->isPerticipantsLengthOpened())
        ask(u"getAudienceUsersLength"_s, &InitializeLiveAction::didReceiveAudienceLength);
    else
        requestCurrentSpeaker();
}

void InitializeLiveAction::didReceiveAudienceLength(const Value& /*result*/)
{
    received(Progress::DID_RECEIVE_AUDIENCE_LENGTH);
    LiveModels::current()->start(Model::AudienceLengthUpdater);
    // Skipped by a host without audience remarking, and by an audience member who came here
    // because the length is open.
    if (MyUserData::getInstance()->asHost() && LiveDefine::getInstance()->optionAudienceRemarking())
        ask(u"getWaitingUsersLength"_s, &InitializeLiveAction::didReceiveRequestingRemarkLength);
    else
        requestCurrentSpeaker();
}

void InitializeLiveAction::didReceiveRequestingRemarkLength(const Value& /*result*/)
{
    received(Progress::DID_RECEIVE_REQUESTING_REMARK_LENGTH);
    requestCurrentSpeaker();
}

void InitializeLiveAction::requestCurrentSpeaker()
{
    ask(u"getSpeaker"_s, &InitializeLiveAction::didReceiveCurrentSpeaker);
}

void InitializeLiveAction::didReceiveCurrentSpeaker(const Value& result)
{
    UserList::getInstance()->setSpeaker(RemoteUserStatusData::create(result));
    received(Progress::DID_RECEIVE_CURRENTSPEAKER);

    // Here too the server answers with a call.
    const QString answer = u"setPresentationChairman"_s;
    const ConnectionProxy::CallHandler handler = {this, &InitializeLiveAction::didReceiveCurrentPresenter};
    _center->addCallHandler(answer, handler);
    call(u"getPresentationChairman"_s, [=, this] { _center->removeCallHandler(answer, handler); });
}

void InitializeLiveAction::didReceiveCurrentPresenter(const ConnectionProxy::Arguments& arguments)
{
    stopWaiting();
    // A call without arguments counts as a default Value. Where create() gives null, publishing
    // becomes false below.
    const auto presenter = RemoteUserStatusData::create(arguments.empty() ? Value() : arguments.front());
    UserList::getInstance()->setPresenter(presenter);
    LiveRoomDataManager::getInstance()->publishing.set(presenter && presenter->isPublishing);
    received(Progress::DID_RECEIVE_CURRENT_PRESENTER);
    DebugTrace::sendLog(u"[InitializeLiveAction] Complete"_s);
    received(Progress::DID_END_INITIALIZE_SEMINAR_ACTION);
}

}  // namespace aulivo
