#include "account/contents/PlayQidVsContentsAction.h"

#include "core/gateway/XMLRequestReasonType.h"
#include "runtime/platform/Browser.h"

namespace aulivo {

void PlayQidVsContentsAction::run(const std::shared_ptr<QidContentsData>& data)
{
    PlayQidContentsAction::run(data);
    data->url.clear();  // the address of the last start has been used up
    doRequestValidContentsAction(false, true);
}

void PlayQidVsContentsAction::completeAction()
{
    if (browser::open(contentsData->url))
        succeed();
    else
        fail(QidErrorType::SERVER_PORTAL, QidErrorType::METHOD_VALID_CONTENTS, XMLRequestReasonType::XML_ERROR);
}

}  // namespace aulivo
