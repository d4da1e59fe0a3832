/*
 * Fills two tables of functions, so that a screen can lead into a recording or a document without
 * asking which it is. The entries hold no data: they look it up in the shared define objects when
 * called, so a table stays right when another content is loaded.
 */
#include "screens/contents/ContentsRoad.h"

#include "app/localData/LocalDataManager.h"
#include "data/settings/DocumentDefine.h"
#include "data/settings/OndemandDefine.h"
#include "ondemand/join/LoginDocumentAction.h"
#include "screens/contents/DocumentDescriptionScreen.h"
#include "screens/contents/EnterToDocumentProcessScreen.h"
#include "screens/contents/OndemandDescriptionScreen.h"
#include "screens/contents/OndemandFrontFormEnqueteScreen.h"

namespace aulivo {
namespace {

// A questionnaire that is due comes first; without one, the way leads straight to the screen that
// would follow it.
std::shared_ptr<QZScreen> afterRecordingsDescription()
{
    if (const auto questionnaire = OndemandFrontFormEnqueteScreen::due())
        return questionnaire;
    return OndemandFrontFormEnqueteScreen::screenAfterIt();
}

// A document is stored only if its history flag is exactly 1. The table for recordings has no such
// condition.
void rememberDocument()
{
    if (DocumentDefine::getInstance()->isHistory() == 1)
        LocalDataManager::getInstance()->updateDocumentByDefineData();
}

}  // namespace

const ContentsRoad& ContentsRoad::ofRecording()
{
    // Made at the first call and kept until the program ends, so callers may hold on to the
    // reference, as GetContentsInfoScreen does.
    static const ContentsRoad road = {
        .infoCause = ProcessingCauseType::GET_ONDEMNAD_INFO,
        .createLogin = [] { return make<LoginOndemandAction>(); },
        .isPublic = [] { return OndemandDefine::getInstance()->isPublic() == 1; },
        .contentsId = [] { return OndemandDefine::getInstance()->ondemandId(); },
        .hasPassword = [] { return !OndemandDefine::getInstance()->password().isEmpty(); },
        .remember = [] { LocalDataManager::getInstance()->updateOndemandByDefineData(); },
        .descriptionScreen = []() -> std::shared_ptr<QZScreen> { return make<OndemandDescriptionScreen>(); },
        .nextScreen = afterRecordingsDescription,
    };
    return road;
}

const ContentsRoad& ContentsRoad::ofDocument()
{
    // Lambdas that make a derived class name the base pointer as their return type, since a
    // function pointer accepts no other.
    static const ContentsRoad road = {
        .infoCause = ProcessingCauseType::GET_DOCUMENT_INFO,
        .createLogin = []() -> std::shared_ptr<LoginOndemandAction> { return make<LoginDocumentAction>(); },
        .isPublic = [] { return DocumentDefine::getInstance()->isPublic() == 1; },
        .contentsId = [] { return DocumentDefine::getInstance()->ondemandId(); },
        .hasPassword = [] { return !DocumentDefine::getInstance()->password().isEmpty(); },
        .remember = rememberDocument,
        .descriptionScreen = []() -> std::shared_ptr<QZScreen> { return make<DocumentDescriptionScreen>(); },
        .nextScreen = []() -> std::shared_ptr<QZScreen> { return make<EnterToDocumentProcessScreen>(); },
    };
    return road;
}

}  // namespace aulivo
