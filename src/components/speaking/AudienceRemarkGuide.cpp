/*
 * Turns events from the speaking model, the room, desktop sharing, movies and the user's absence
 * into opening or closing the speaking windows. An assignment leads to the question or straight to
 * the countdown. From there things end in one of two ways: closeWindows alone, when the hosts
 * already know, or disagree, which also reports the refusal to the model. The handlers without a
 * captured object work on singletons and static windows.
 */
#include "components/speaking/AudienceRemarkGuide.h"

#include "app/Absence.h"
#include "app/Text.h"
#include "business/sharing/LiveDesktopSharingStatusDataManager.h"
#include "business/speaking/LiveAudienceRemarkRequestModel.h"
#include "business/speaking/LiveAudienceRemarkRequestModelEvent.h"
#include "business/video/LiveMovieControlModel.h"
#include "components/speaking/AudienceRemarkCountdownContent.h"
#include "components/speaking/AudienceRemarkStartContent.h"
#include "components/speaking/CamMicSettingsContent.h"
#include "foundation/LiveRoomDataManager.h"
#include "foundation/users/MyUserData.h"
#include "ui/QZNotify.h"

namespace aulivo {

using Told = LiveAudienceRemarkRequestModelEvent;

void AudienceRemarkGuide::initialize()
{
    _model = LiveAudienceRemarkRequestModel::getInstance();
    followHost();
    followRoom();
    // Leaving matters just while the user is assigned; otherwise there is nothing to decline.
    Absence::getInstance()->addEventListener(Absence::userLeft, {this, [this] {
                                                                     if (_model->isAssigned())
                                                                         disagree();
                                                                 }});
}

void AudienceRemarkGuide::destroy()
{
    // Comes first, so that no event can open a window again while they are being closed.
    stopListening();
    closeWindows();
    CamMicSettingsContent::close();
}

void AudienceRemarkGuide::closeWindows()
{
    AudienceRemarkCountdownContent::close();
    AudienceRemarkStartContent::close();
}

// The host

void AudienceRemarkGuide::followHost()
{
    _model->addEventListener(Told::DID_ASSIGN_TO_BE_SPEAKER, {this, &AudienceRemarkGuide::onAssigned});
    _model->addEventListener(Told::DID_CANCELED_TO_BE_SPEAKER, {this, &AudienceRemarkGuide::onCanceled});
    MyUserData::getInstance()->addEventListener(UserDataPropertyChangeEvent::DID_CHANGE_ROLE,
                                                {this, [] {
                                                     // The user has become a speaker, so the windows have
                                                     // served their purpose. They close without disagree,
                                                     // which would turn down the role just gained.
                                                     if (MyUserData::getInstance()->isSpeaker())
                                                         closeWindows();
                                                 }});
}

// Absence is checked before the event's value, so it wins over both windows. A true value skips
// the question and starts the countdown at once; a false one asks the user first.
void AudienceRemarkGuide::onAssigned(Told& event)
{
    if (Absence::getInstance()->isUnattended())
        disagree();  // or a countdown would put an empty chair on air
    else if (event.value().truth())
        AudienceRemarkCountdownContent::show();
    else
        AudienceRemarkStartContent::show();
}

void AudienceRemarkGuide::onCanceled()
{
    // The cancellation came from the other side, so nothing is sent back; the user gets a notice
    // instead.
    closeWindows();
    QZNotify::notify("NOTICE_CANCELED_AUDIENCE_REMARK"_text);
}

// What else the room may need its picture for

void AudienceRemarkGuide::followRoom()
{
    LiveRoomDataManager::getInstance()->addEventListener(LiveRoomDataPropertyChangeEvent::DID_CHANGE_PUBLISHING,
                                                         {this, [] {
                                                              // The event comes for both directions, and just the
                                                              // end of publishing declines.
                                                              if (!LiveRoomDataManager::getInstance()->publishing())
                                                                  disagreeIfAsked();
                                                          }});
    LiveDesktopSharingStatusDataManager::getInstance()->addEventListener(
        DesktopSharingClientDataManagerEvent::DID_UPDATE_DESKTOP_SHARING_STATUS_DATA,
        {this, [] {
             // Status updates that leave sharing inactive are ignored.
             if (LiveDesktopSharingStatusDataManager::getInstance()->activation())
                 disagreeIfAsked();
         }});
    LiveMovieControlModel::getInstance()->addEventListener(LiveMovieStatusEvent::DID_START_MOVIE,
                                                           {this, &AudienceRemarkGuide::disagreeIfAsked});
}

void AudienceRemarkGuide::disagreeIfAsked()
{
    // An open window stands for an unanswered call. If sharing starts while neither is open,
    // nothing is sent, so a user who is already speaking is not affected here.
    if (AudienceRemarkCountdownContent::isOpen() || AudienceRemarkStartContent::isOpen())
        disagree();
}

void AudienceRemarkGuide::disagree()
{
    // Static, so that it can be called without the guide. It closes the windows first, which also
    // stops a running countdown before the model is told.
    closeWindows();
    LiveAudienceRemarkRequestModel::getInstance()->disagreeRemarkAsSpeaker();
}

}  // namespace aulivo
