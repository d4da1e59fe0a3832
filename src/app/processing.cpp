/*
 * Turns requests to show or hide the processing screen into notifications through the default
 * center, so callers need no reference to the screen itself. The sender travels as the
 * notification's object, the cause as an int in its user info.
 */
#include "app/processing.h"

#include "app/SeminarNotificationNames.h"
#include "core/NotificationCenter.h"

namespace aulivo::processing {
namespace {

void post(InternedName name, ProcessingCauseType cause, Object* sender)
{
    NotificationCenter::getDefaultCenter()->postNotificationByNameObjectUserInfo(name, share(sender),
                                                                                 static_cast<int>(cause));
}

}  // namespace

void show(ProcessingCauseType cause, Object* sender)
{
    post(SeminarNotificationNames::nShowProcessingScreen, cause, sender);
}

void hide(ProcessingCauseType cause, Object* sender)
{
    post(SeminarNotificationNames::nHideProcessingScreen, cause, sender);
}

}  // namespace aulivo::processing
