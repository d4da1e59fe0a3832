/*
 * A singleton that turns clock events into avatar data for its base model: advance and beginAnew
 * receive the events, replay does the work for both, and _events keeps the place in the records
 * between calls.
 */
#pragma once

#include "business/video/VideoAvatarComponentModel.h"
#include "ondemand/timeline/SceneCursor.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class OndemandTimelineManager;
class OndemandTimelineManagerEvent;

/// As the hosts chose it at the clock's time of a recording.
class OndemandVideoAvatarComponentModel final
    : public Singleton<OndemandVideoAvatarComponentModel, VideoAvatarComponentModel> {
public:
    using Singleton::Singleton;

    void destroy() override;

protected:
    void initialize() override;

private:
    void advance(OndemandTimelineManagerEvent& event);
    void beginAnew(OndemandTimelineManagerEvent& event);
    void replay(int timeMs, int scene);

    std::shared_ptr<OndemandTimelineManager> _clock;
    SceneCursor _events;
};

}  // namespace aulivo
