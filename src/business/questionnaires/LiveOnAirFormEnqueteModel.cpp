#include "business/questionnaires/LiveOnAirFormEnqueteModel.h"

#include "business/questionnaires/FormEnqueteModelEvent.h"
#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "data/LiveClientEventNames.h"
#include "data/settings/LiveDefine.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "runtime/value/Numbers.h"

namespace aulivo {
namespace {

using Told = FormEnqueteModelEvent;

std::shared_ptr<FormEnqueteData> find(const QString& key)
{
    std::shared_ptr<FormEnqueteData> found;
    for (const Value& source : LiveDefine::getInstance()->formEnqueteSources().items()) {
        const Value id = source["id"];
        if (id.truth() && id.looselyEquals(key))
            found = FormEnqueteData::parse(source["xml"].toText());
    }
    return found;
}

}  // namespace

void LiveOnAirFormEnqueteModel::initialize()
{
    ComponentModel::initialize();
    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
    dispatcher->addEventListener(RemoteEvent::START_FORM_ENQUETE, {this, &LiveOnAirFormEnqueteModel::start});
    dispatcher->addEventListener({RemoteEvent::STOP_FORM_ENQUETE, RemoteEvent::WILL_END_SEMINAR},
                                 {this, &LiveOnAirFormEnqueteModel::stop});
}

void LiveOnAirFormEnqueteModel::destroy()
{
    LiveRemoteEventDispatcher::getInstance()->removeEventListenersOf(this);
    forget();
    ComponentModel::destroy();
}

int LiveOnAirFormEnqueteModel::currentId()
{
    const auto key = LiveRoomDataManager::getInstance()->selectedResearchKey();
    return numbers::toInt32(numbers::leadingInteger(key.value_or(QString())).value_or(0));
}

std::shared_ptr<FormEnqueteData> LiveOnAirFormEnqueteModel::getInitializeEnqueteStatus()
{
    return isReceiving() ? find(QString::number(currentId())) : nullptr;
}

void LiveOnAirFormEnqueteModel::start(RemoteEvent& event)
{
    const QString key = event.value().toText();
    ClientEventLogger::submit(QString(LiveClientEventNames::DID_DISPATCH_START_FORM_ENQUETE).replace(u"{0}"_s, key));
    LiveRoomDataManager::getInstance()->selectedResearchKey.set(key);
    if (const auto form = find(key))
        dispatchEvent(make<Told>(Told::DID_UPDATE_START_FORM_ENQUETE, form));
}

void LiveOnAirFormEnqueteModel::stop()
{
    if (!isReceiving())
        return;
    LiveRoomDataManager::getInstance()->selectedResearchKey.set(QString());
    dispatchEvent(make<Told>(Told::DID_UPDATE_STOP_FORM_ENQUETE));
}

}  // namespace aulivo
