#pragma once

#include "business/video/VideoPlayModeManagerEvent.h"
#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class VideoComponentModel;

/// Switches for all video and all sound, and the four stream models that follow them. The models belong to the class,
/// the switches to each instance. Those that the user has in a room are the MobileVideoPlayModeManager's; nobody turns
/// the ones of this class's own instance yet.
class VideoPlayModeManager : public Singleton<VideoPlayModeManager, EventSource> {
    using Model = std::shared_ptr<VideoComponentModel>;

public:
    using Singleton::Singleton;

    void init();  ///< all switches on, no models

    [[nodiscard]] bool appReceiveVideo() const { return _appReceiveVideo; }
    [[nodiscard]] bool appReceiveAudio() const { return _appReceiveAudio; }
    void setAppReceiveVideo(bool receives);
    void setAppReceiveAudio(bool receives);

    // What the models are told at the next change
    [[nodiscard]] virtual bool staticReceiveUserVideo() const { return _appReceiveVideo; }
    [[nodiscard]] virtual bool staticReceiveSharingVideo() const { return _appReceiveVideo; }
    [[nodiscard]] virtual bool staticReceiveMovieVideo() const { return _appReceiveVideo; }
    [[nodiscard]] bool staticReceiveUserAudio() const { return _appReceiveAudio; }

    // The models, each the latest of its kind; none when it is gone. A new one receives everything until a switch
    // changes.
    [[nodiscard]] static Model presenterVideoModel();
    [[nodiscard]] static Model speakerVideoModel();
    [[nodiscard]] static Model sharingVideoModel();
    [[nodiscard]] static Model movieVideoModel();
    static void setPresenterVideoModel(const Model& model);
    static void setSpeakerVideoModel(const Model& model);
    static void setSharingVideoModel(const Model& model);
    static void setMovieVideoModel(const Model& model);
    static void removeModel(const VideoComponentModel& model);  ///< but no later one of its kind

protected:
    VideoPlayModeManager() : VideoPlayModeManager(Key()) {}

    void updateStaticReceiveVideo();  ///< tells the models what has changed for them

private:
    bool _appReceiveVideo = true;
    bool _appReceiveAudio = true;

    // As the models were told last
    bool _currentReceiveUserVideo = true;
    bool _currentReceiveSharingVideo = true;
    bool _currentReceiveMovieVideo = true;
    bool _currentReceiveAudio = true;
};

}  // namespace aulivo
