/*
 * Keeps the list of external encoders and leads one of them at a time onto the air. publish()
 * first tells the center server how many streams to expect; its answer lets streamLengthNoticed()
 * give the order through FMLEProxy, and didPublish() or a failure ends the attempt. _pendingId
 * holds the encoder asked for, and is empty when none is; _isPendingOrdered keeps the order from
 * going out twice. Stats from the proxy renew the list, while activation follows the center
 * server's messages.
 */
#include "business/video/LiveFMLEControlModel.h"

#include "business/video/FMLECompletePublishEvent.h"
#include "business/video/FMLEControlModelEvent.h"
#include "business/video/FMLEProxy.h"
#include "business/video/FMLEProxyErrorEvent.h"
#include "business/video/FMLEProxyEvent.h"
#include "business/video/FMLESetScreenNameResultEvent.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"

namespace aulivo {
namespace {

using Failed = FMLEProxyErrorEvent;
using Room = LiveRoomDataPropertyChangeEvent;

// Serves both as the method called and as the key under which its answers are handled, so the two
// must stay the same.
const QString noticeStreamLength = QStringLiteral("noticeFmleStreamLength");

}  // namespace

void LiveFMLEControlModel::initialize()
{
    ComponentModel::initialize();
    _proxy = FMLEProxy::getInstance();
    _proxy->addEventListener(FMLEProxyEvent::DID_ACCEPT_FMLE_STATUS, {this, &LiveFMLEControlModel::statsReceived});
    // These four end an attempt to publish, so the announced streams are withdrawn as well. The
    // two errors registered below are merely passed on.
    _proxy->addEventListener(
        {Failed::DID_ERROR_ALREADY_PUBLISHING_FROM_SPECIFIED_FMLE, Failed::DID_FAILED_CONNECTION_FROM_SPECIFIED_FMLE,
         Failed::DID_FAILED_CONNECTION_TO_FMLE_MANAGER, Failed::DID_NOT_FOUND_CONNECTION_FROM_SPECIFIED_FMLE},
        {this, &LiveFMLEControlModel::didNotPublish});
    _proxy->addEventListener(
        {Failed::DID_FAILED_UNPUBLISH_SPECIFIED_FMLE, Failed::DID_ERROR_PUBLISHING_FROM_SPECIFIED_FMLE},
        {this, &LiveFMLEControlModel::passOn});

    LiveServerConnectionManager::center()->addResultHandler(noticeStreamLength,
                                                            {this, &LiveFMLEControlModel::streamLengthNoticed});
    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
    dispatcher->addEventListener(RemoteEvent::COMPLETE_PUBLISHING_FROM_FMLE, {this, &LiveFMLEControlModel::didPublish});
    dispatcher->addEventListener(RemoteEvent::FAILED_PUBLISHING_FROM_FMLE,
                                 {this, &LiveFMLEControlModel::centerRefused});
    dispatcher->addEventListener(RemoteEvent::ACCEPT_RESULT_SET_FMLE_SCREEN_NAME,
                                 {this, &LiveFMLEControlModel::screenNameSet});
    LiveRoomDataManager::getInstance()->addEventListener(Room::DID_CHANGE_FMLE_ORIGIN_KEY,
                                                         {this, &LiveFMLEControlModel::originChanged});
}

void LiveFMLEControlModel::passOn(Event& event)
{
    dispatchEvent(share(&event));
}

std::shared_ptr<FMLEProfile> LiveFMLEControlModel::find(const QString& fmleId) const
{
    const auto found = std::ranges::find(_profiles, fmleId, [](const auto& profile) { return profile->fmleId; });
    // Null is a normal result: an encoder can be named before any stats have come, and callers
    // check for it.
    return found == _profiles.end() ? nullptr : *found;
}

// The list

void LiveFMLEControlModel::requestFMLEStats()
{
    _proxy->requestFMLEStats();
}

/// Who is on the air is known from the center server alone.
void LiveFMLEControlModel::statsReceived(FMLEProxyEvent& event)
{
    // Built beside the old list, because find() still has to search the old one for what is known
    // of each encoder.
    FMLEProfiles profiles;
    for (const Value& status : event.fmleStatus().items()) {
        profiles.push_back(make<FMLEProfile>(status));
        const auto known = find(profiles.back()->fmleId);
        // Overwrites what the profile read from the stats. An encoder that was active in the old
        // list stays so; one that wasn't in it starts as inactive, whatever the stats say.
        profiles.back()->activation = known && known->activation;
    }
    _profiles = std::move(profiles);
    dispatchEvent(make<FMLEControlModelEvent>(_profiles));
}

// Going on the air: the center server gets to know how many streams will come, then the encoder is ordered

void LiveFMLEControlModel::publish(const QString& fmleId)
{
    // Announced for an encoder that isn't in the list, whose real number of streams is unknown
    // here.
    constexpr std::uint32_t usualLength = 3;
    const auto profile = find(fmleId);
    // Set before the notice goes out, since the answer carries no id that is read:
    // streamLengthNoticed() orders whatever is pending. A further call replaces the id and allows
    // a new order.
    _pendingId = fmleId;
    _isPendingOrdered = false;
    tellCenter(noticeStreamLength, {Value::list({profile ? profile->streamLength : usualLength, fmleId})});
}

void LiveFMLEControlModel::streamLengthNoticed(const ConnectionProxy::Answer& /*answer*/)
{
    // The content of the answer doesn't matter, only that it came. Withdrawing uses the same
    // method with length 0, but the pending id is empty by then, so that answer orders nothing.
    if (!_pendingId.isEmpty() && !std::exchange(_isPendingOrdered, true))
        _proxy->publish(_pendingId);
}

void LiveFMLEControlModel::didPublish(RemoteEvent& event)
{
    const QString fmleId = event.value().toText();
    const auto profile = find(fmleId);
    if (profile)
        profile->activation = true;
    const QString pendingId = std::exchange(_pendingId, {});
    // Encoders can also go on the air without having been asked for here, and then no completion
    // is told. The profile in the event is null if the list lacks the encoder.
    if (pendingId == fmleId)
        dispatchEvent(make<FMLECompletePublishEvent>(profile));
    tellCenter(u"completeActivationFromFmle"_s, {pendingId});
}

void LiveFMLEControlModel::didNotPublish(FMLEProxyErrorEvent& event)
{
    // Withdrawn first, so that listeners who ask for another publish while handling the error
    // don't have their new pending id cleared.
    withdrawPublish();
    passOn(event);
}

void LiveFMLEControlModel::centerRefused()
{
    withdrawPublish();
    // A refusal by the center server looks to listeners like an error from the proxy, so they need
    // one way of handling both. It carries no info.
    dispatchEvent(make<Failed>(Failed::DID_ERROR_PUBLISHING_FROM_SPECIFIED_FMLE));
}

void LiveFMLEControlModel::withdrawPublish()
{
    // Length 0 takes back the announcement. With "x" pending, the server gets 0 and "x" and the id
    // is emptied; a second failure after that sends nothing.
    if (!_pendingId.isEmpty())
        tellCenter(noticeStreamLength, {Value::list({0, std::exchange(_pendingId, {})})});
}

// Going off the air

void LiveFMLEControlModel::unpublish(const QString& fmleId)
{
    // Both servers are told: the manager orders the encoder to stop, the center server gets the
    // request for its side. The profile stays active until the origin key is emptied.
    _proxy->unpublish(fmleId);
    tellCenter(u"requestUnpublishFmle"_s, {fmleId});
}

void LiveFMLEControlModel::originChanged(LiveRoomDataPropertyChangeEvent& event)
{
    if (!event.newValue().toText().isEmpty())
        return;
    // The new key is empty, so the encoder that went off the air is found by the old one: a change
    // from "x" to "" makes "x" inactive. No event is sent from here.
    if (const auto profile = find(event.oldValue().toText()))
        profile->activation = false;
}

// Names

void LiveFMLEControlModel::setFmleScreenName(const QString& fmleId, const QString& screenName)
{
    tellCenter(u"setFmleScreenName"_s, {Value::list({fmleId, screenName})});
}

void LiveFMLEControlModel::screenNameSet(RemoteEvent& event)
{
    // The check is needed because the event reads the result as it is made. An unreadable answer
    // is dropped.
    if (const auto result = event.record<FMLESetScreenNameResult>())
        dispatchEvent(make<FMLESetScreenNameResultEvent>(result));
}

}  // namespace aulivo
