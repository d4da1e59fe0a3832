/*
 * Stands between the views and the LiveAudienceRemarkProcessManager. Wishes go to the center
 * server as messages that carry the own pid, and what changes in the process manager comes back
 * through onProcessChange() as events for the views. It keeps no status of its own: each query
 * asks the process manager. Declining, starting and stopping also move the process manager on at
 * once, while requesting, cancelling and agreeing only tell the server.
 */
#include "business/speaking/LiveAudienceRemarkRequestModel.h"

#include "business/speaking/LiveAudienceInvalidUserStatusEvent.h"
#include "business/speaking/LiveAudienceRemarkProcessManager.h"
#include "business/speaking/LiveAudienceRemarkRequestModelErrorEvent.h"
#include "business/speaking/LiveAudienceRemarkRequestModelEvent.h"
#include "business/speaking/LiveRequestAudienceRemarkErrorEvent.h"
#include "business/users/LiveAudienceControlModel.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "foundation/users/MyUserData.h"
#include "net/LiveServerConnectionManager.h"

namespace aulivo {
namespace {

using Told = LiveAudienceRemarkRequestModelEvent;
using Process = LiveAudienceRemarkProcessManager;

// The method gets one argument, which is itself a list with the own pid as its single entry.
void tellOfOneself(const QString& method)
{
    tellCenter(method, {Value::list({MyUserData::getInstance()->pid})});
}

}  // namespace

void LiveAudienceRemarkRequestModel::initialize()
{
    ComponentModel::initialize();
    // Set before anything else, as the queries and most orders below go through this pointer
    // without checking it.
    _process = Process::getInstance();
    _process->addEventListener(PropertyChangeEvent::PROPERTY_CHANGE,
                               {this, &LiveAudienceRemarkRequestModel::onProcessChange});
    // A lost offer has its own event besides the change of status, so that views can tell it from
    // an assignment that ended otherwise.
    _process->addEventListener(Process::OFFER_LOST,
                               {this, [this] { dispatchEvent(make<Told>(Told::DID_CANCELED_TO_BE_SPEAKER)); }});
    LiveRemoteEventDispatcher::getInstance()->addEventListener(
        RemoteEvent::INVALID_USER_STATUS_TO_BE_SPEAKER, {this, &LiveAudienceRemarkRequestModel::onInvalidStatus});
}

// Where the user stands

bool LiveAudienceRemarkRequestModel::isNutral() const
{
    return _process->isNutral();
}

bool LiveAudienceRemarkRequestModel::isAssigned() const
{
    return _process->isAssigned();
}

bool LiveAudienceRemarkRequestModel::isSpeaking() const
{
    return _process->isSpeaking();
}

bool LiveAudienceRemarkRequestModel::requesting() const
{
    return _process->requesting();
}

void LiveAudienceRemarkRequestModel::onProcessChange(PropertyChangeEvent& event)
{
    // Both properties arrive under the same event type, and only the name tells them apart. The
    // return keeps a boolean from being read as a status below, where 1 is
    // STATUS_ASSIGNED_NO_CONFIRM.
    if (event.property() == u"requesting") {
        dispatchEvent(
            make<Told>(event.newValue().truth() ? Told::DID_REQUEST_TO_BE_SPEAKER : Told::DID_UNREQUEST_TO_BE_SPEAKER));
        return;
    }
    // A turn that goes from 2 through 4 to 3 and back to 0 raises two events here: the assignment
    // with true, and the unassignment at the end.
    switch (event.newValue().toUInt32()) {
    case Process::STATUS_NUTRAL: dispatchEvent(make<Told>(Told::DID_UNASSIGN_TO_BE_SPEAKER)); break;
    case Process::STATUS_ASSIGNED_NO_CONFIRM: dispatchEvent(make<Told>(Told::DID_ASSIGN_TO_BE_SPEAKER, false)); break;
    case Process::STATUS_ASSIGNED_WITH_CONFIRM: dispatchEvent(make<Told>(Told::DID_ASSIGN_TO_BE_SPEAKER, true)); break;
    default: break;  // nobody is asked anything any more
    }
}

void LiveAudienceRemarkRequestModel::onInvalidStatus(RemoteEvent& event)
{
    // The list is passed on whatever the user's own status is; only the steps after it depend on a
    // start that is under way.
    if (event.value().isList())
        dispatchEvent(make<LiveAudienceInvalidUserStatusEvent>(event.value()));
    if (!_process->isStarting())
        return;  // who hasn't answered yet may still come back or unmute
    // Cleared before the offer is given up, so that whoever hears of the loss and asks
    // requesting() already gets false.
    _process->requesting.set(false);
    _process->loseOffer();
}

// What the user wants

void LiveAudienceRemarkRequestModel::requestRemarkAsSpeaker()
{
    // An observer's wish ends here with the error event, and the server hears nothing of it.
    if (MyUserData::getInstance()->isObserver())
        dispatchEvent(make<LiveRequestAudienceRemarkErrorEvent>(LiveRequestAudienceRemarkErrorEvent::IS_OBSERVER));
    else
        tellOfOneself(u"requestRemark"_s);
}

void LiveAudienceRemarkRequestModel::cancelRequestRemarkAsSpeaker()
{
    tellOfOneself(u"cancelRequestRemark"_s);
}

void LiveAudienceRemarkRequestModel::agreeRemarkAsSpeaker()
{
    tellOfOneself(u"agreeRemark"_s);
}

void LiveAudienceRemarkRequestModel::disagreeRemarkAsSpeaker()
{
    // The server is told first; then the assignment ends here without waiting for its answer.
    tellOfOneself(u"disagreeRemark"_s);
    _process->endAssignment();
}

void LiveAudienceRemarkRequestModel::startRemarkAsSpeaker()
{
    tellOfOneself(u"startRemark"_s);
    // Moves on before the server has granted the floor. If it reports an invalid status while the
    // process is still starting, onInvalidStatus() takes the offer back.
    _process->start();
}

void LiveAudienceRemarkRequestModel::orderEndAudienceRemark()
{
    using Failed = LiveAudienceRemarkRequestModelErrorEvent;
    // Judged by the role in MyUserData, not by the status of the process.
    if (!MyUserData::getInstance()->isSpeaker()) {
        dispatchEvent(make<Failed>(Failed::DID_ERROR_INVALID_END_AUDIENCE_REMARK));
        return;
    }
    // Sending stops before the server is asked to end the turn, so nothing of the user goes out
    // while its answer is awaited.
    _process->stop();
    LiveAudienceControlModel::getInstance()->orderEndAudienceRemark();
}

}  // namespace aulivo
