/*
 * Fetches the settings of a recording from the gateway and creates the define that the rest of the
 * client reads. The answer is validated, the caller's overrides are laid over it, and only then is
 * the define created and success told. Every outcome goes out twice, first as an event to this
 * object's listeners, then as a notification. Subclasses change the request, the validator and the
 * define through virtual methods.
 */
#include "ondemand/join/LoginOndemandAction.h"

#include "core/DebugTrace.h"
#include "core/NotificationCenter.h"
#include "core/Secrets.h"
#include "core/Utils.h"
#include "core/gateway/AMFGetResultEvent.h"
#include "core/gateway/OndemandDefineDataValidator.h"
#include "data/settings/OndemandDefine.h"

namespace aulivo {

using Self = LoginOndemandAction;
using Reason = LoginOndemandEvent::Reason;

const InternedName Self::nDidLoginOndemandActionWillStart = Utils::intern("nDidLoginOndemandActionWillStart");
const InternedName Self::nDidLoginOndemandActionDidComplete = Utils::intern("nDidLoginOndemandActionDidComplete");
const InternedName Self::nDidLoginOndemandActionErrorInvalidLogin =
    Utils::intern("nDidLoginOndemandActionErrorInvalidLogin");
const InternedName Self::nDidLoginOndemandActionErrorOnAMF = Utils::intern("nDidLoginOndemandActionErrorOnAMF");

namespace {

// VALID doesn't get here, as answered asks only after another verdict; a verdict without a case of
// its own becomes REASON_INVALID_ONDEMAND_DEFINE.
Reason reasonOf(DefineDataValidatorType verdict)
{
    switch (verdict) {
    case DefineDataValidatorType::EMPTY_DATA: return Reason::REASON_INVALID_ONDEMAND_EMPTY_DATA;
    case DefineDataValidatorType::ERROR: return Reason::REASON_INVALID_ONDEMAND_ERROR;
    case DefineDataValidatorType::INADEQUATE_DATA: return Reason::REASON_INVALID_ONDEMAND_INADEQUATE_DATA;
    default: return Reason::REASON_INVALID_ONDEMAND_DEFINE;
    }
}

}  // namespace

void LoginOndemandAction::initialize()
{
    EventSource::initialize();
    // Added once here and not in run(), so that repeated logins don't bring each answer several
    // times.
    _call->addEventListener(AMFGetResultEvent::SUCCESS, {this, &Self::answered});
    _call->addEventListener(AMFGetResultEvent::ERROR, {this, &Self::failed});
    _call->addEventListener(AMFGetResultEvent::TIMEOUT, {this, &Self::timedOut});
}

void LoginOndemandAction::run(const QString& amfAddress, const Value& overrideSessionData)
{
    _amfAddress = amfAddress;
    _overrideSessionData = overrideSessionData;
    post(nDidLoginOndemandActionWillStart);
    // One call object serves all runs, so a call still under way is stopped before the next.
    _call->forceStop();
    _call->doAMF(amfAddress, type());
}

void LoginOndemandAction::forceStop()
{
    _call->forceStop();
}

const DefineDataValidator& LoginOndemandAction::validator() const
{
    static const OndemandDefineDataValidator validator;
    return validator;
}

void LoginOndemandAction::createDefine(const Value& settings) const
{
    OndemandDefine::createWithObject(settings);
}

void LoginOndemandAction::answered(AMFGetResultEvent& event)
{
    Value settings = event.data();
    // Judges the gateway's answer alone, before the overrides go in: an override can't make up for
    // a setting that the answer lacks.
    const auto verdict = validator().validate(settings, _amfAddress);
    if (verdict != DefineDataValidatorType::VALID)
        return fail(reasonOf(verdict), settings, nDidLoginOndemandActionErrorInvalidLogin);
    for (const auto& [key, value] : _overrideSessionData.entries())
        settings.set(key, value);
    DebugTrace::sendDumpLog(maskSecrets(settings));
    // Comes before the event and the notification, so whoever hears of the success can already use
    // the define.
    createDefine(settings);
    dispatchEvent(make<LoginOndemandEvent>(LoginOndemandEvent::DID_COMPLETE));
    post(nDidLoginOndemandActionDidComplete);
}

void LoginOndemandAction::failed(AMFGetResultEvent& event)
{
    fail(Reason::REASON_AMF_ERROR, event.data(), nDidLoginOndemandActionErrorOnAMF);
}

// Shares its notification with failed; only the reason in the event tells a timeout from a gateway
// error, and there is no detail.
void LoginOndemandAction::timedOut()
{
    fail(Reason::REASON_TIME_OUT_ERROR, {}, nDidLoginOndemandActionErrorOnAMF);
}

void LoginOndemandAction::fail(Reason reason, const Value& detail, InternedName notification)
{
    dispatchEvent(make<LoginOndemandEvent>(LoginOndemandEvent::DID_ERROR, reason, detail));
    post(notification);
}

void LoginOndemandAction::post(InternedName notification)
{
    // The action itself goes along as the object, so observers can tell whose login it was.
    NotificationCenter::getDefaultCenter()->postNotificationByNameObject(notification, share(this));
}

}  // namespace aulivo
