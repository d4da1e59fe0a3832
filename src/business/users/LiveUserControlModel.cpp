/*
 * Sends orders about modes, exits and presenting to the center server and turns its messages into
 * events for the listeners of this model. The orders hold no result: a mode of the own user is
 * stored when the server's answer arrives, not when the order goes out. initialize() registers the
 * listeners on the shared dispatcher in three groups. The list of video sources is kept in
 * _sources from the first readable answer on, is changed in place by later messages, and is told
 * anew through tellSources() when such a change took effect.
 */
#include "business/users/LiveUserControlModel.h"

#include "business/users/LiveReadyChangePresenterVideoSourceEvent.h"
#include "business/users/LiveRejectRequestPresenterEvent.h"
#include "business/users/LiveUserDisconnectResultEvent.h"
#include "business/users/LiveVideoResourceRequestResultEvent.h"
#include "data/settings/LiveDefine.h"
#include "data/video/FMLESetScreenNameResult.h"
#include "data/video/LiveStreamConvertStatusData.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/join/DisconnectLiveAction.h"
#include "foundation/join/DisconnectLiveEvent.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "media/userStatusOrders.h"
#include "net/LiveServerConnectionManager.h"

namespace aulivo {

void LiveUserControlModel::initialize()
{
    ComponentModel::initialize();
    followOwnModes();
    followSources();
    followChangeOfPresenter();
}

// Leaving

void LiveUserControlModel::orderExit()
{
    // The action doubles as the mark that leaving has begun, so a second call neither starts
    // another disconnect nor tells the listeners twice.
    if (_exit)
        return;
    _exit = make<DisconnectLiveAction>();
    const Callback<void()> tell(this, [this] {
        using Told = LiveUserDisconnectResultEvent;
        dispatchEvent(make<Told>(Told::DID_COMPLETE_DISCONNECT_SEMINAR));
    });
    // The listener has to be in place before run(), or an action that completes at once would end
    // without anyone being told.
    _exit->addEventListener(DisconnectLiveEvent::DID_COMPLETE_DISCONNECT_SEMINAR,
                            tell);  // by then this model has ended
    _exit->run();
}

void LiveUserControlModel::orderCoercionExit(const QString& targetPid)
{
    // The own user isn't touched here: the server gets the pid and has to act on it. orderExit()
    // is the way out for the own user.
    tellCenter(u"coercionExit"_s, {targetPid});
}

// Modes

void LiveUserControlModel::orderChangeAway(const Order& order)
{
    tellCenter(u"changeAwayMode"_s, {order.toValue()});
}

void LiveUserControlModel::orderChangeMicMute(const Order& order)
{
    // Microphone and video changes go through userStatusOrders, not straight to the center server
    // as the other orders here do. The answers still come back through followOwnModes().
    userStatusOrders::changeMuteMode(order);
}

void LiveUserControlModel::orderChangeVideoOffMode(const Order& order)
{
    userStatusOrders::changeVideoOffMode(order);
}

void LiveUserControlModel::orderChangeAwayOfPresenter(const Order& order)
{
    tellCenter(u"orderChangeAwayModeOfPresenter"_s, {order.toValue()});
}

void LiveUserControlModel::orderChangeAudioSeminarMode(const Order& order)
{
    tellCenter(u"orderChangeAudioSeminarMode"_s, {order.toValue()});
}

void LiveUserControlModel::orderChangeAudioModeOfPresenter(const Order& order)
{
    tellCenter(u"orderChangeAudioOffModeOfPresenter"_s, {order.toValue()});
}

void LiveUserControlModel::orderChangePresenterVideoAvatar(const VideoAvatarData& data)
{
    tellCenter(u"changePresenterVideoAvatar"_s, {data.toValue()});
}

void LiveUserControlModel::followOwnModes()
{
    // Pairs each answer of the server with the property it sets. The second member is a reference,
    // so set() reaches the property in MyUserData itself and not a copy.
    const std::pair<QString, UserData::Property<bool>&> modes[] = {
        {RemoteEvent::ACCEPT_CHANGE_AWAY, MyUserData::getInstance()->isAVOffMode},
        {RemoteEvent::ACCEPT_CHANGE_MIC_MUTE, MyUserData::getInstance()->isAudioOffMode},
        {RemoteEvent::ACCEPT_CHANGE_VIDEO_OFF_MODE, MyUserData::getInstance()->isVideoOffMode},
    };
    for (const auto& [answer, mode] : modes) {
        // The captured reference leads to the property in MyUserData, not into the local array, so
        // it stays good after this method has returned.
        LiveRemoteEventDispatcher::getInstance()->addEventListener(
            answer, {this, [&mode = mode](RemoteEvent& event) {
                         // The same answers can concern other users. With own pid "a", an order
                         // for "b" is ignored, and so is an answer that holds no readable order.
                         const auto order = event.record<Order>();
                         if (order && order->pid == MyUserData::getInstance()->pid)
                             mode.set(order->mode);
                     }});
    }
}

// Where the presenter's picture can come from

void LiveUserControlModel::requestVideoSources()
{
    // A known list is told from memory, without asking the server. With the FMLE option on, the
    // server is asked each time, even when a list is there. Callers get the same event in both
    // cases, but in the first it comes before this method returns.
    if (_sources && !LiveDefine::getInstance()->optionFMLE())
        tellSources();
    else
        tellCenter(u"requestVideoSources"_s);
}

void LiveUserControlModel::followSources()
{
    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
    dispatcher->addEventListener(RemoteEvent::ACCEPT_VIDEO_SOURCE_LIST, {this, &LiveUserControlModel::onSourceList});
    dispatcher->addEventListener(RemoteEvent::ADD_HOST, {this, &LiveUserControlModel::onAddHost});
    dispatcher->addEventListener(RemoteEvent::REMOVE_HOST, {this, &LiveUserControlModel::onRemoveHost});
    dispatcher->addEventListener(RemoteEvent::ACCEPT_RESULT_SET_FMLE_SCREEN_NAME,
                                 {this, &LiveUserControlModel::onEncoderName});
    // The encoder that is on the air is not part of the dispatcher's messages used above; it is
    // followed as a property of the room.
    LiveRoomDataManager::getInstance()->addEventListener(LiveRoomDataPropertyChangeEvent::DID_CHANGE_FMLE_ORIGIN_KEY,
                                                         {this, &LiveUserControlModel::onEncoderChange});
}

void LiveUserControlModel::tellSources()
{
    using Told = LiveVideoResourceRequestResultEvent;
    // The event shares the list with this model instead of copying it, so later changes to the
    // list are seen by whoever kept the event. The pointer is null while no list has come.
    dispatchEvent(make<Told>(Told::DID_ACCEPT, _sources));
}

void LiveUserControlModel::onSourceList(RemoteEvent& event)
{
    // An answer without a readable list leaves the old one in place. Listeners are told all the
    // same, so that a request gets its answer, if need be with a null list.
    if (const auto sources = event.record<LiveVideoSourcesListData>())
        _sources = sources;
    tellSources();
}

void LiveUserControlModel::onAddHost(RemoteEvent& event)
{
    const auto host = event.record<RemoteUserStatusData>();
    // Before the first list there is nothing to add to; the host will be in the server's answer.
    // When add() returns false, the sources are not told again.
    if (_sources && host && _sources->add(*host))
        tellSources();
    // The arrival itself is passed on in any case, whether or not the list took the host in.
    dispatchEvent(event.clone());
}

void LiveUserControlModel::onRemoveHost(RemoteEvent& event)
{
    // The value of this message is the bare pid, while the message about a new host carries a
    // whole record.
    if (_sources && _sources->remove(event.value().toText()))
        tellSources();
    dispatchEvent(event.clone());
}

void LiveUserControlModel::onEncoderChange(LiveRoomDataPropertyChangeEvent& event)
{
    if (!_sources)
        return;
    const QString key = event.newValue().toText();
    // An empty key means that no encoder is the origin any more, so its source goes; another key
    // adds a source under that key. Going from "" to "x" calls addFmleSource("x"), going back to
    // "" calls removeFmleSource(). Both return whether listeners need to hear of it.
    if (key.isEmpty() ? _sources->removeFmleSource() : _sources->addFmleSource(key))
        tellSources();
}

void LiveUserControlModel::onEncoderName(RemoteEvent& event)
{
    const auto result = event.record<FMLESetScreenNameResult>();
    // The name is written into the shared list without an event from here. Those who hold the list
    // see it there.
    if (_sources && result)
        _sources->setFmleScreenName(*result);
}

// Who presents next

void LiveUserControlModel::orderChangePresenterVideoSource(const SourceOrder& order)
{
    tellCenter(u"orderChangePresenterVideoSource"_s, {order.getData()});
}

void LiveUserControlModel::orderBePresenterVideoSource(const SourceOrder& order)
{
    tellCenter(u"orderBePresenterVideoSource"_s, {order.getData()});
}

void LiveUserControlModel::requestChangePresenterVideoSource(const SourceOrder& order)
{
    tellCenter(u"requestChangePresenterVideoSource"_s, {order.getData()});
}

void LiveUserControlModel::rejectRequestToBePresenter()
{
    // The argument is one list that holds the own pid, not the bare pid.
    tellCenter(u"rejectRequestToBePresenter"_s, {Value::list({MyUserData::getInstance()->pid})});
}

void LiveUserControlModel::followChangeOfPresenter()
{
    using Ready = LiveReadyChangePresenterVideoSourceEvent;
    using Rejected = LiveRejectRequestPresenterEvent;
    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();

    // Start and completion carry the same record, so one handler serves both and differs in the
    // type it tells.
    const std::pair<QString, QString> conversions[] = {
        {RemoteEvent::ACCEPT_START_READY_CHANGE_PRESENTER_VIDEO_SOURCE, Ready::START},
        {RemoteEvent::ACCEPT_COMPLETE_READY_CHANGE_PRESENTER_VIDEO_SOURCE, Ready::COMPLETE},
    };
    for (const auto& [notice, told] : conversions) {
        // The type is copied into the handler, because the array it comes from is gone once this
        // method returns.
        dispatcher->addEventListener(
            notice, {this, [this, told = told](RemoteEvent& event) {
                         // The presenter's data can be missing from the status. Without it there
                         // is no pid to tell, so no event goes out.
                         const auto status = event.record<LiveStreamConvertStatusData>();
                         if (status && status->presenterData)
                             dispatchEvent(make<Ready>(told, status->presenterData->pid, status->isForced));
                     }});
    }
    dispatcher->addEventListener(RemoteEvent::ACCEPT_ERROR_READY_CHANGE_PRESENTER_VIDEO_SOURCE,
                                 {this, [this](RemoteEvent& event) {
                                      // An error brings back the order instead of a status, so the
                                      // pid is read from there.
                                      if (const auto order = event.record<SourceOrder>())
                                          dispatchEvent(make<Ready>(Ready::ERROR, order->pid));
                                  }});

    // Wishes to present are passed on as they came, as copies. The two kinds stay apart by their
    // event type.
    dispatcher->addEventListener(
        {RemoteEvent::ACCEPT_REQUEST_TO_BE_PRESENTER, RemoteEvent::ACCEPT_SOMEONE_REQUESTS_TO_BE_PRESENTER},
        {this, [this](Event& event) { dispatchEvent(event.clone()); }});
    // Goes to the one who refused; the notice below goes to the one who was refused. Neither
    // handler reads the message, as the type says it all.
    dispatcher->addEventListener(
        RemoteEvent::SUCCESS_REJECT_REQUEST_TO_BE_PRESENTER,
        {this, [this] { dispatchEvent(make<Rejected>(Rejected::DID_SUCCESS_REJECT_REQUEST_PRESENTER)); }});
    dispatcher->addEventListener(
        RemoteEvent::NOTICE_REJECT_REQUEST_TO_BE_PRESENTER,
        {this, [this] { dispatchEvent(make<Rejected>(Rejected::DID_NOTICE_REJECT_REQUEST_PRESENTER)); }});
}

}  // namespace aulivo
