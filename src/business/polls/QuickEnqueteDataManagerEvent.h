/*
 * Names the events by which LiveQuickEnqueteDataManager announces its properties; most are bound
 * to one property there, and the last is dispatched by hand.
 */
#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// Something about the present poll has changed. The value is the new one.
class QuickEnqueteDataManagerEvent final : public EventClass<QuickEnqueteDataManagerEvent> {
public:
    // By the time this comes, the own answer to the former poll has been cleared.
    static inline const QString DID_UPDATE_QUICK_ENQUETE_INDEX = u"didUpdateQuickEnqueteIndex"_s;
    static inline const QString DID_UPDATE_QUICK_ENQUETE_IS_RECEIVING = u"didUpdateQuickEnqueteIsReceiving"_s;
    // Comes with each status that carries a poll, and also alone when only the graph is renewed.
    static inline const QString DID_UPDATE_QUICK_ENQUETE_GRAPH_DATA = u"didUpdateQuickEnqueteGraphData"_s;
    static inline const QString DID_UPDATE_QUICK_ENQUETE_QUESTION = u"didUpdateQuickEnqueteQuestion"_s;
    static inline const QString DID_UPDATE_QUICK_ENQUETE_QUESTION_LENGTH = u"didUpdateQuickEnqueteQuestionLength"_s;
    static inline const QString DID_UPDATE_QUICK_ENQUETE_USE_YES_NO = u"didUpdateQuickEnqueteUseYesNo"_s;
    static inline const QString DID_UPDATE_QUICK_ENQUETE_ORIGINAL_DATA = u"didUpdateQuickEnqueteOriginalData"_s;
    static inline const QString DID_UPDATE_QUICK_ENQUETE_ANSWER_LENGTH = u"didUpdateQuickEnqueteAnswerLength"_s;
    // Also comes with an empty text when another poll begins.
    static inline const QString DID_UPDATE_QUICK_ENQUETE_MY_ANSWER = u"didUpdateQuickEnqueteMyAnswer"_s;
    // True when an answer is sent, false when another poll begins.
    static inline const QString DID_UPDATE_QUICK_ENQUETE_ANSWERED = u"didUpdateQuickEnqueteAnswered"_s;
    // The value is whether the results are open to everybody, read from the room's data after the
    // change.
    static inline const QString DID_UPDATE_OPEN_QUICK_ENQUETE_STATUS = u"didUpdateOpenQuickEnqueteStatus"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
