/*
 * Connects the general entering steps to OndemandCore and turns its many kinds of failure into
 * messages. messageOf() separates data that failed to load from connections that failed, and
 * connectError() sorts the latter by server and then by reason.
 */
#include "screens/contents/EnterToOndemandProcessScreen.h"

#include "app/BuildVersion.h"
#include "app/ErrorCodeType.h"
#include "app/Text.h"
#include "data/LiveServerConnectionErrorReason.h"
#include "data/settings/OndemandDefine.h"
#include "ondemand/OndemandCore.h"
#include "ondemand/join/ConnectOndemandErrorEvent.h"
#include "ondemand/loading/OndemandLoadDataEvent.h"
#include "screens/contents/OndemandDescriptionScreen.h"
#include "screens/contents/OndemandScreen.h"

namespace aulivo {

using Failed = ConnectOndemandErrorEvent;

EnterToOndemandProcessScreen::EnterToOndemandProcessScreen()
    : EnterToContentsProcessScreen(OndemandCore::getInstance(), ProcessingCauseType::CONNECT_ONDEMAND)
{
}

void EnterToOndemandProcessScreen::run()
{
    // Set before run(), so the version is in place when the core starts.
    OndemandDefine::getInstance()->playerVersion = BuildVersion::getInstance()->version();
    OndemandCore::getInstance()->run();
}

QString EnterToOndemandProcessScreen::successEvent() const
{
    return OndemandCoreEvent::DID_COMPLETE_ONDEMAND;
}

QStringList EnterToOndemandProcessScreen::failureEvents() const
{
    return {Failed::DID_PROTOCOL_ERROR_ON_CENTER_SERVER, Failed::DID_PROTOCOL_ERROR_ON_WHITEBOARD_SERVER,
            Failed::DID_CONNECT_ERROR_ON_STREAMING_SERVER, OndemandLoadDataEvent::DID_ERROR,
            // Lost while the data is read: the core has given up
            OndemandCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_STREAMING_SERVER,
            OndemandCoreEvent::DID_ILLEGAL_DISCONNECT_FROM_CDN_STREAMING_SERVER};
}

// The load error is told by its type. For the rest the class counts: only a
// ConnectOndemandErrorEvent carries a reason, and any other event, for which the cast gives null,
// gets the general streaming code.
QString EnterToOndemandProcessScreen::messageOf(const Event& failure) const
{
    if (failure.type() == OndemandLoadDataEvent::DID_ERROR)
        return loadError();
    const auto* connecting = dynamic_cast<const Failed*>(&failure);
    return connecting ? connectError(*connecting) : enterError(ErrorCodeType::CONNECT_ERROR_STREAMING_CODE);
}

QString EnterToOndemandProcessScreen::connectError(const Failed& failure)
{
    using Reason = LiveServerConnectionErrorReason;
    if (failure.type() == Failed::DID_PROTOCOL_ERROR_ON_CENTER_SERVER)
        return enterError(ErrorCodeType::PCHECK_ERROR_CENTER_CODE);
    if (failure.type() == Failed::DID_PROTOCOL_ERROR_ON_WHITEBOARD_SERVER)
        return enterError(ErrorCodeType::PCHECK_ERROR_WHITEBOARD_CODE);
    // Center and whiteboard errors have returned by now, so the reason is looked at only for other
    // types. A full server and a reached license limit have texts of their own, without a code;
    // any further reason falls to the streaming code.
    switch (failure.reason) {
    case Reason::ERROR_REJECTED_FULL: return "ERROR_OF_CAPACITY_OVER"_text;
    case Reason::ERROR_REJECTED_LICENSE_LIMIT: return "ERROR_OF_LICENSE_LIMIT_OF_FMS"_text;
    default: return enterError(ErrorCodeType::CONNECT_ERROR_STREAMING_CODE);
    }
}

std::shared_ptr<QZScreen> EnterToOndemandProcessScreen::room() const
{
    return make<OndemandScreen>();
}

std::shared_ptr<QZScreen> EnterToOndemandProcessScreen::descriptionScreen() const
{
    return make<OndemandDescriptionScreen>();
}

}  // namespace aulivo
