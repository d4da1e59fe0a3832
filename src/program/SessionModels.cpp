/*
 * Starts the models of a live session and passes on to them what the session tells. provide() puts
 * an object of this class in place as the current one, start() then brings up one kind of model at
 * a time, and the setters forward their values to the model concerned. Nothing is kept here: the
 * state lies in the singletons, which are made when first asked for.
 */
#include "program/SessionModels.h"

#include "business/chat/LiveTextChatStatusManager.h"
#include "business/files/LiveFileCabinetModel.h"
#include "business/polls/LiveQuickEnqueteDataManager.h"
#include "business/room/LayoutManager.h"
#include "business/room/LiveAudienceLengthUpdater.h"
#include "business/room/LiveElapsedTimeManager.h"
#include "business/room/LocalMediaObserver.h"
#include "business/sharing/LiveDesktopSharingStatusDataManager.h"
#include "business/sharing/LiveSkiro3ControlModel.h"
#include "business/speaking/LiveAudienceRemarkProcessManager.h"
#include "business/users/AudienceRandomComponentModel.h"
#include "business/users/AudienceRandomModelEvent.h"
#include "business/users/LiveAudienceControlModel.h"
#include "business/users/LiveUserControlModel.h"
#include "business/video/LiveFMLEControlModel.h"
#include "business/video/LiveMovieControlModel.h"
#include "business/video/LiveVideoAvatarComponentModel.h"
#include "business/video/VideoModelStreams.h"
#include "foundation/users/MyUserData.h"
#include "media/LocalMobileCameraManager.h"
#include "media/LocalMobileMicrophoneManager.h"
#include "whiteboard/drawing/WhiteboardStatusManager.h"

namespace aulivo {

void SessionModels::provide()
{
    setCurrent(make<SessionModels>());
    ReceivedStreams::setCurrent(make<VideoModelStreams>());
}

/// Most models need no more than to be there: they listen from their making on.
void SessionModels::start(Model model)
{
    // There is no default: a model that is added to the enum but not here does nothing when
    // started.
    switch (model) {
    case Model::OfEveryJoin: startModelsOfEveryJoin(); break;
    // After the models of every join have been started, this finds the instance that was made
    // there.
    case Model::AudienceRandom: AudienceRandomComponentModel::getInstance(); break;
    case Model::QuickEnqueteDataManager: LiveQuickEnqueteDataManager::getInstance(); break;
    case Model::AudienceLengthUpdater: LiveAudienceLengthUpdater::getInstance(); break;
    case Model::AudienceRemarkProcessManager:
        // Being there isn't enough for this one, nor for the two below that call connect() or
        // setEventListeners(): they begin to work with that call.
        LiveAudienceRemarkProcessManager::getInstance()->setEventListeners();
        break;
    case Model::FileCabinet: LiveFileCabinetModel::getInstance(); break;
    case Model::LocalMediaObserver: LocalMediaObserver::getInstance(); break;
    case Model::FMLEControl: LiveFMLEControlModel::getInstance(); break;
    case Model::Skiro3Control: LiveSkiro3ControlModel::getInstance()->connect(); break;
    case Model::AudienceControl: LiveAudienceControlModel::getInstance()->setEventListeners(); break;
    }
}

/// The first of a join.
void SessionModels::startModelsOfEveryJoin()
{
    LiveTextChatStatusManager::getInstance()->setEventListeners();
    LiveUserControlModel::getInstance();  // takes the answers to what the own devices order
    // The orders are repeated only now that the model which takes the answers exists. Repeated
    // earlier, they could be answered with nobody to listen.
    LocalMobileCameraManager::repeatOrder();
    LocalMobileMicrophoneManager::repeatOrder();
    // This makes the model if need be, so additions are heard even when Model::AudienceRandom
    // hasn't been started.
    AudienceRandomComponentModel::getInstance()->addEventListener(AudienceRandomModelEvent::ADD,
                                                                  {this, &SessionModels::onRandomPlayAdded});
}

void SessionModels::onRandomPlayAdded()
{
    // Every addition passes on the whole play list, not just the new entry. Null users are left
    // out: of three entries with one null, two pids go on.
    QStringList pids;
    for (const auto& user : AudienceRandomComponentModel::getInstance()->playList()) {
        if (user)
            pids.append(user->pid);
    }
    MyUserData::getInstance()->randomPlayAdded(pids);
}

void SessionModels::setProhibitChatList(const std::shared_ptr<ProhibitChatListData>& list)
{
    LiveTextChatStatusManager::getInstance()->setProhibitChatList(list);
}

void SessionModels::setChatStatus(bool permitted, bool isClosed)
{
    // The two values change one after the other: whatever reacts to the first would still find the
    // old isClosed.
    LiveTextChatStatusManager::getInstance()->permitted.set(permitted);
    LiveTextChatStatusManager::getInstance()->isClosed.set(isClosed);
}

void SessionModels::setLayout(std::uint32_t layout)
{
    LayoutManager::getInstance()->currentLayout.set(layout);
}

void SessionModels::setElapsedTime(double ms)
{
    LiveElapsedTimeManager::getInstance()->timeMiliseconds = ms;
}

// A null pointer is passed on like any other, here and in the next two setters: what it means is
// up to the model.
void SessionModels::setMovie(const std::shared_ptr<MoviePlayData>& movie)
{
    LiveMovieControlModel::getInstance()->setCurrentMovieData(movie);
}

void SessionModels::setPresenterAvatar(const std::shared_ptr<VideoAvatarData>& avatar)
{
    LiveVideoAvatarComponentModel::getInstance()->setPresenterAvatarData(avatar);
}

void SessionModels::setDesktopSharing(const std::shared_ptr<DesktopSharingStatusData>& status)
{
    LiveDesktopSharingStatusDataManager::getInstance()->setStatusData(status);
}

void SessionModels::setWhiteboardId(const Value& id)
{
    // The id comes as a loosely typed Value and is turned into a 32-bit number here, so the
    // manager holds a plain integer.
    WhiteboardStatusManager::getInstance()->id = id.toInt32();
}

}  // namespace aulivo
