/*
 * Plays the recorded speaker. The status manager supplies the user and the position and tells of
 * updates, seeks and a changed user id, which the handlers here and in the base class answer.
 * Unlike the presenter's, an update is handed on at once, without a timer.
 */
#include "ondemand/video/OndemandSpeakerVideoComponentModel.h"

#include "business/video/VideoPlayModeManager.h"
#include "data/recording/OndemandRecDataConfiguration.h"

namespace aulivo {

using Self = OndemandSpeakerVideoComponentModel;
using Recorded = OndemandVideoDataManagerEvent;

OndemandSpeakerVideoComponentModel::OndemandSpeakerVideoComponentModel()
    : OndemandVideoComponentModel(OndemandRecDataConfiguration::audienceStreamDatas())
{
}

void OndemandSpeakerVideoComponentModel::initialize()
{
    OndemandVideoComponentModel::initialize();
    statusManager()->addEventListener(Recorded::DID_UPDATE_SPEAKER_STREAM, {this, &Self::didUpdateStream});
    statusManager()->addEventListener(Recorded::DID_SEEK_SPEAKER_STREAM, {this, &Self::didSeekStream});
    statusManager()->addEventListener(Recorded::DID_UPDATE_SPEAKER_UID, {this, &Self::didUpdateUid});
    VideoPlayModeManager::setSpeakerVideoModel(share(this));
}

void OndemandSpeakerVideoComponentModel::didUpdateStream()
{
    // Has to come before the base class handles the update, which would otherwise work with the
    // previous speaker's data.
    setUserData(statusManager()->speakerUserData());
    OndemandVideoComponentModel::didUpdateStream();
}

double OndemandSpeakerVideoComponentModel::getCurrentNetStreamTime(int clockTimeMs) const
{
    return statusManager()->getSeekSpeakerSec(clockTimeMs);
}

}  // namespace aulivo
