/*
 * Keeps a set of the reasons for being busy and covers the client with one screen while the set
 * isn't empty. Notifications carry a cause to show() or hide(), or a label and a progress value
 * straight to the screen. The set is what lets overlapping tasks share the cover without ending it
 * for each other.
 */
#include "app/ProcessingOverlay.h"

#include "app/SeminarNotificationNames.h"
#include "core/DebugTrace.h"
#include "ui/QZMobileApplication.h"

namespace aulivo {
namespace {

bool isKnown(int cause)
{
    // An unknown number is logged and then ignored, so it can't leave a cause in the set that
    // nobody takes out.
    if (!isProcessingCause(cause))
        DebugTrace::sendLog(u"[ProcessingOverlay] unknown cause"_s, {cause});
    return isProcessingCause(cause);
}

}  // namespace

void ProcessingOverlay::initialize()
{
    const auto center = NotificationCenter::getDefaultCenter();
    center->addObserver({this, [this](const Notification& notification) { show(notification.userInfo.toInt32()); }},
                        SeminarNotificationNames::nShowProcessingScreen);
    center->addObserver({this, [this](const Notification& notification) { hide(notification.userInfo.toInt32()); }},
                        SeminarNotificationNames::nHideProcessingScreen);
    center->addObserver({this,
                         [this](const Notification& notification) {
                             _screen->setInfoLabel(notification.userInfo["infoLabel"].toText());
                             _screen->setProgress(notification.userInfo["progress"].toNumber());
                         }},
                        SeminarNotificationNames::nUpdateProcessingProgress);
}

void ProcessingOverlay::show(int cause)
{
    if (!isKnown(cause))
        return;
    // Checked before the insertion, so that the screen is put up for the first cause and not again
    // for later ones.
    if (_causes.empty())
        QZMobileApplication::getInstance()->showMaskingView(_screen);
    // A set doesn't count: the same cause shown twice is ended by one hide().
    _causes.insert(cause);
}

void ProcessingOverlay::hide(int cause)
{
    if (!isKnown(cause))
        return;
    // Emptying the set makes the check below take the cover away whatever was pending. Otherwise,
    // after causes 3 and 5 were shown, hiding 3 leaves the cover up and hiding 5 removes it.
    if (cause == static_cast<int>(ProcessingCauseType::FORCE_HIDE_PROCESS))
        _causes.clear();
    _causes.erase(cause);
    if (_causes.empty())
        QZMobileApplication::getInstance()->hideMaskingView();
}

}  // namespace aulivo
