#pragma once

#include "app/ProcessingCauseType.h"
#include "ui/QZScreen.h"

namespace aulivo {

class LoginOndemandAction;

/// What differs between the road into a recording and the one into a document. All but the login speak of the content
/// that was logged in to last.
struct ContentsRoad {
    ProcessingCauseType infoCause;  ///< of the busy overlay

    std::shared_ptr<LoginOndemandAction> (*createLogin)();

    bool (*isPublic)();
    QString (*contentsId)();
    bool (*hasPassword)();
    void (*remember)();  ///< in the history

    std::shared_ptr<QZScreen> (*descriptionScreen)();
    std::shared_ptr<QZScreen> (*nextScreen)();  ///< behind the description

    static const ContentsRoad& ofRecording();
    static const ContentsRoad& ofDocument();
};

}  // namespace aulivo
