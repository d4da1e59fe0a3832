#pragma once

#include "business/LiveRoomModel.h"
#include "business/polls/QuickEnqueteDataManagerEvent.h"
#include "data/ObservableRecord.h"
#include "data/polls/QuickEnqueteOriginalData.h"
#include "data/polls/QuickEnqueteStatusData.h"

namespace aulivo {

class RemoteEvent;

/// The present poll of the live seminar, its results and the own answer. A status of the server sets graph, question,
/// number of answers, YES and NO, index and receiving in this order: only at the last one is all of it new.
class LiveQuickEnqueteDataManager final
    : public LiveRoomModel<LiveQuickEnqueteDataManager,
                           ObservableRecord<QuickEnqueteDataManagerEvent, ComponentModel>> {
    using Told = QuickEnqueteDataManagerEvent;

public:
    using LiveRoomModel::LiveRoomModel;

    [[nodiscard]] std::uint32_t index() const { return _index(); }  ///< 0: there is no poll
    Property<bool> isReceiving{*this, Told::DID_UPDATE_QUICK_ENQUETE_IS_RECEIVING, Announce::EverySet};
    Property<QString> question{*this, Told::DID_UPDATE_QUICK_ENQUETE_QUESTION, Announce::EverySet};
    Property<std::uint32_t> questionLength{*this, Told::DID_UPDATE_QUICK_ENQUETE_QUESTION_LENGTH, Announce::EverySet};
    Property<bool> useYesNo{*this, Told::DID_UPDATE_QUICK_ENQUETE_USE_YES_NO, Announce::EverySet};

    // The results
    [[nodiscard]] static bool isPublic();  ///< everybody sees them; room statuses change it, too, without an event
    Property<std::shared_ptr<QuickEnqueteGraphData>> graphData{*this, Told::DID_UPDATE_QUICK_ENQUETE_GRAPH_DATA,
                                                               Announce::EverySet};
    // For hosts; nobody reads them yet
    Property<std::shared_ptr<QuickEnqueteOriginalData>> originalData{
        *this, Told::DID_UPDATE_QUICK_ENQUETE_ORIGINAL_DATA, Announce::EverySet};
    Property<int> answerLength{*this, Told::DID_UPDATE_QUICK_ENQUETE_ANSWER_LENGTH, Announce::EverySet};

    // The own answer; none in a new poll
    Property<QString> myAnswer{*this, Told::DID_UPDATE_QUICK_ENQUETE_MY_ANSWER, Announce::EverySet};
    Property<bool> sentAnswer{*this, Told::DID_UPDATE_QUICK_ENQUETE_ANSWERED, Announce::EverySet};
    void initAnswerData();  ///< tells nobody

    void reset();  ///< no poll; tells nobody

protected:
    void initialize() override;

private:
    void didReceiveStatus(RemoteEvent& event);
    void setIndex(std::uint32_t index);

    Property<std::uint32_t> _index{*this, Told::DID_UPDATE_QUICK_ENQUETE_INDEX};
};

}  // namespace aulivo
