/*
 * Takes a member through a seminar: login, joining and leaving. login() clears the state of the
 * seminar before, fetches the settings from the gateway, fills the user's data and the live
 * settings from them, and starts recording what the core tells. join() relies on those settings
 * and only starts the connecting, so callers have to wait for its outcome, whereas leave() waits
 * by itself.
 */
#include "member/Member.h"

#include "business/room/resetLiveRoom.h"
#include "core/gateway/AMFGetResultEvent.h"
#include "core/gateway/AMFServiceLoginAction.h"
#include "data/ConnectLiveEvent.h"
#include "data/settings/LiveDefine.h"
#include "foundation/join/DisconnectLiveAction.h"
#include "foundation/join/DisconnectLiveEvent.h"
#include "foundation/join/LiveLoginArgument.h"
#include "foundation/users/MyUserData.h"
#include "foundation/users/UserList.h"
#include "program/SessionModels.h"
#include "runtime/object/Error.h"
#include "support/waitFor.h"

namespace aulivo::testing {

void Member::login(const Value& replacements)
{
    SessionModels::provide();
    // The models are shared by the whole process, so a room, presenter or speaker left from an
    // earlier login would otherwise show up in the next.
    resetLiveRoom();
    UserList::getInstance()->setPresenter(nullptr);
    UserList::getInstance()->setSpeaker(nullptr);

    // The listener writes into this local by reference, which works because the function stays
    // here waiting for the answer.
    Value settings;
    const auto login = make<AMFServiceLoginAction>();
    login->addEventListener(AMFGetResultEvent::SUCCESS,
                            [&](const AMFGetResultEvent& event) { settings = event.data(); });
    const QString amfURL = _gateway + u"/amf/live"_s;
    login->doAMF(amfURL);
    // A value still missing means that no successful answer has come. Giving up with an exception
    // keeps the models below from being filled with nothing.
    if (!waitFor([&] { return !settings.isMissing(); }))
        throw Error("The gateway doesn't answer the login.");
    // Replacements go in before anything reads the settings, so the user's data and the live
    // settings both see them. A key that the gateway has sent as well takes the value given here.
    for (const auto& [key, value] : replacements.entries())
        settings.set(key, value);
    MyUserData::getInstance()->initData(settings);
    LiveDefine::createWithObject(settings);
    // Set after the settings are created, as it has to land in the new instance.
    LiveDefine::getInstance()->amfURL = amfURL;

    // Each login starts with an empty record, and listening begins before join() so that the early
    // steps of connecting are caught, too. Successes, errors and lost connections go into the same
    // record, which keeps their order.
    _news.clear();
    using Done = ConnectLiveEvent;
    using Failed = ConnectLiveErrorEvent;
    using Told = LiveCoreEvent;
    _news.listenTo(*LiveCore::getInstance(), {Done::DID_PROTOCOL_COMPLETE_ON_CENTER_SERVER,
                                              Done::DID_PROTOCOL_COMPLETE_ON_WHITEBOARD_SERVER,
                                              Done::DID_PROTOCOL_COMPLETE_ON_RELAY_SERVER,
                                              Done::DID_CONNECT_COMPLETE_ON_CENTER_SERVER,
                                              Done::DID_CONNECT_COMPLETE_ON_STREAMING_SERVER,
                                              Done::DID_CONNECT_COMPLETE_ON_WHITEBOARD_SERVER,
                                              Done::DID_CONNECT_COMPLETE_ON_RELAY_SERVER,
                                              Done::DID_COMPLETE_CONNECT_SEMINAR,
                                              Failed::DID_PROTOCOL_ERROR_ON_CENTER_SERVER,
                                              Failed::DID_PROTOCOL_ERROR_ON_WHITEBOARD_SERVER,
                                              Failed::DID_PROTOCOL_ERROR_ON_RELAY_SERVER,
                                              Failed::DID_CONNECT_ERROR_ON_CENTER_SERVER,
                                              Failed::DID_CONNECT_ERROR_ON_STREAMING_SERVER,
                                              Failed::DID_CONNECT_ERROR_ON_WHITEBOARD_SERVER,
                                              Failed::DID_CONNECT_ERROR_ON_RELAY_SERVER,
                                              Told::DID_CONNECT_TO_SEMINAR,
                                              Told::DID_INITIALIZE_SEMINAR,
                                              Told::WILL_RECONNECT_TO_WHITEBOARD_SERVER,
                                              Told::DID_RECONNECT_TO_WHITEBOARD_SERVER,
                                              Told::DID_ILLEGAL_DISCONNECT_FROM_CENTER_SERVER,
                                              Told::DID_ILLEGAL_DISCONNECT_FROM_RELAY_SERVER,
                                              Told::DID_ILLEGAL_DISCONNECT_FROM_WHITEBOARD_SERVER,
                                              Told::DID_REQUEST_REFRESH_STREAMS});
}

void Member::join(const QString& name, const QString& mode)
{
    // Uploading a stream is allowed only if the settings from login() let the audience remark, so
    // login() has to come first.
    LiveCore::getInstance()->run(
        LiveLoginArgument::createWith(name, false, mode),
        LiveCoreEnvironmentalVariables{.enabledUploadStream = LiveDefine::getInstance()->optionAudienceRemarking()});
}

bool Member::leave()
{
    bool hasLeft = false;
    const auto action = make<DisconnectLiveAction>();
    // The listener is in place before the action runs, so a completion told during run() isn't
    // missed.
    action->addEventListener(DisconnectLiveEvent::DID_COMPLETE_DISCONNECT_SEMINAR, [&] { hasLeft = true; });
    action->run();
    // False means that the completion didn't come in time. The local pointer keeps the action
    // alive during the wait.
    return waitFor([&] { return hasLeft; });
}

}  // namespace aulivo::testing
