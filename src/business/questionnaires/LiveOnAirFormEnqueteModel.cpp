/*
 * Follows the questionnaires that are started and stopped during the seminar. The key of the
 * selected one is kept in LiveRoomDataManager, and its XML is looked up among the sources in
 * LiveDefine. start() and stop() react to remote events, while getInitializeEnqueteStatus() serves
 * whoever arrives when one is already selected. A shared set of answered questionnaires keeps that
 * method from offering one again until it is started anew.
 */
#include "business/questionnaires/LiveOnAirFormEnqueteModel.h"

#include <set>

#include "business/questionnaires/FormEnqueteModelEvent.h"
#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "data/LiveClientEventNames.h"
#include "data/settings/LiveDefine.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "runtime/object/Singletons.h"
#include "runtime/value/Numbers.h"

namespace aulivo {
namespace {

using Told = FormEnqueteModelEvent;

/// Questionnaires by seminar and id.
struct Answered {
    std::set<std::pair<QString, int>> forms;
};

// Held by Singletons and not by the model, so the record doesn't end with one model object.
std::set<std::pair<QString, int>>& answered()
{
    return Singletons::get<Answered>([] { return std::make_shared<Answered>(); })->forms;
}

// The seminar is part of the entry, so that the same id in another seminar doesn't count as
// answered.
std::pair<QString, int> inThisSeminar(int id)
{
    return {LiveDefine::getInstance()->seminarId(), id};
}

std::shared_ptr<FormEnqueteData> find(const QString& key)
{
    std::shared_ptr<FormEnqueteData> found;
    for (const Value& source : LiveDefine::getInstance()->formEnqueteSources().items()) {
        const Value id = source["id"];
        // Sources with a missing or zero id are passed over. The comparison is loose because the
        // key is text while the id may be a number: 12 matches "12". The search goes on after a
        // match, so the last one counts, and if its XML can't be read the result is null.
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

int LiveOnAirFormEnqueteModel::currentId()
{
    const auto key = LiveRoomDataManager::getInstance()->selectedResearchKey();
    // No key, or one without a leading integer, gives 0, which getInitializeEnqueteStatus() takes
    // as no questionnaire.
    return numbers::toInt32(numbers::leadingInteger(key.value_or(QString())).value_or(0));
}

std::shared_ptr<FormEnqueteData> LiveOnAirFormEnqueteModel::getInitializeEnqueteStatus()
{
    const int id = currentId();
    // With the key "12" and no record of an answer, this looks up "12". Once rememberAnswered(12)
    // was called in this seminar, it gives null.
    return id > 0 && !answered().contains(inThisSeminar(id)) ? find(QString::number(id)) : nullptr;
}

void LiveOnAirFormEnqueteModel::rememberAnswered(int id)
{
    answered().insert(inThisSeminar(id));
}

void LiveOnAirFormEnqueteModel::start(RemoteEvent& event)
{
    const QString key = event.value().toText();
    // replace() changes the text in place, so it works on a copy and the constant keeps its
    // placeholder.
    ClientEventLogger::submit(QString(LiveClientEventNames::DID_DISPATCH_START_FORM_ENQUETE).replace(u"{0}"_s, key));
    LiveRoomDataManager::getInstance()->selectedResearchKey.set(key);
    // The key has to be set before this, as currentId() reads it. A questionnaire that is started
    // again may be answered again.
    answered().erase(inThisSeminar(currentId()));
    if (const auto form = find(key))
        dispatchEvent(make<Told>(Told::DID_UPDATE_START_FORM_ENQUETE, form));
}

void LiveOnAirFormEnqueteModel::stop()
{
    if (!isReceiving())
        return;
    // The key is emptied before the event, so listeners that ask for the current questionnaire get
    // none.
    LiveRoomDataManager::getInstance()->selectedResearchKey.set(QString());
    dispatchEvent(make<Told>(Told::DID_UPDATE_STOP_FORM_ENQUETE));
}

}  // namespace aulivo
