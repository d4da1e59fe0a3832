/*
 * Takes the server's messages about the poll into observable properties, which announce themselves
 * to listeners. A status message renews the whole poll through didReceiveStatus(), while graph,
 * results, number of replies and openness also have messages of their own. The own answer is not
 * part of any message: it belongs to the poll's index and is dropped when setIndex() sees another
 * one. Whether the results are open is kept in LiveRoomDataManager and only read from there.
 */
#include "business/polls/LiveQuickEnqueteDataManager.h"

#include <cmath>

#include "business/room/resetAtEachLogin.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"

namespace aulivo {

void LiveQuickEnqueteDataManager::initialize()
{
    ComponentModel::initialize();
    resetAtEachLogin(this);
    const auto dispatcher = LiveRemoteEventDispatcher::getInstance();
    const auto listen = [&](const QString& type, const std::function<void(RemoteEvent&)>& take) {
        dispatcher->addEventListener(type, {this, take});
    };
    dispatcher->addEventListener(RemoteEvent::UPDATE_QUICK_ENQUETE_STATUS,
                                 {this, &LiveQuickEnqueteDataManager::didReceiveStatus});
    listen(RemoteEvent::UPDATE_QUICK_ENQUETE_GRAPH_DATA,
           [this](RemoteEvent& event) { graphData.set(event.record<QuickEnqueteGraphData>()); });
    listen(RemoteEvent::UPDATE_QUICK_ENQUETE_RESULT_DATA,
           [this](RemoteEvent& event) { originalData.set(event.record<QuickEnqueteOriginalData>()); });
    listen(RemoteEvent::UPDATE_QUICK_ENQUETE_REPLY_LENGTH, [this](RemoteEvent& event) {
        const double count = event.value().toNumber();
        // Only whole numbers are taken: 12 gives 12, but 3.5 and NaN give 0, as neither equals its
        // truncated value.
        answerLength.set(std::trunc(count) == count ? event.value().toInt32() : 0);
    });
    listen(RemoteEvent::UPDATE_OPEN_QUICK_ENQUETE_STATUS, [this](RemoteEvent& event) {
        // Stored first, because isPublic() reads it back for the event's value.
        LiveRoomDataManager::getInstance()->isQuickEnqueteOpened.set(event.value().truth());
        dispatchEvent(make<Told>(Told::DID_UPDATE_OPEN_QUICK_ENQUETE_STATUS, isPublic()));
    });
}

void LiveQuickEnqueteDataManager::reset()
{
    _index.reset();
    isReceiving.reset();
    question.reset();
    questionLength.reset();
    useYesNo.reset();
    graphData.reset();
    initAnswerData();
}

bool LiveQuickEnqueteDataManager::isPublic()
{
    return LiveRoomDataManager::getInstance()->isQuickEnqueteOpened();
}

void LiveQuickEnqueteDataManager::didReceiveStatus(RemoteEvent& event)
{
    // A message that yields no status record means that there is no poll, so everything is reset
    // instead of being set field by field.
    const auto status = event.record<QuickEnqueteStatusData>();
    if (!status)
        return reset();
    graphData.set(status->graphData);
    question.set(status->question);
    questionLength.set(status->questionLength);
    useYesNo.set(status->useYesNo);
    setIndex(status->index);
    isReceiving.set(status->isReceiving);
}

void LiveQuickEnqueteDataManager::setIndex(std::uint32_t index)
{
    // A repeated status for the same poll, say when it stops receiving, must not lose the own
    // answer. Going from index 3 to 4 clears it; 3 after 3 leaves it.
    if (index == _index())
        return;
    // Cleared with set(), not initAnswerData(), so that listeners hear of it, and before the
    // index, so that those who react to the new index no longer find the old answer.
    myAnswer.set(QString());
    sentAnswer.set(false);
    _index.set(index);
}

void LiveQuickEnqueteDataManager::initAnswerData()
{
    myAnswer.reset();
    sentAnswer.reset();
}

}  // namespace aulivo
