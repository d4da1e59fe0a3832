#pragma once

#include "data/ComponentModel.h"

namespace aulivo {

class OndemandTimelineManager;
class OndemandTimelineManagerEvent;

/// Which chapter of a recording is being played, and the way to any other. Tells of each change by the
/// PlayerControllerComponentModelEvent "didUpdateChapterInfoData".
class OndemandChapterListComponentModel final : public ComponentModel {
public:
    [[nodiscard]] int sceneIndex() const { return _sceneIndex; }      ///< as recorded; -1: it hasn't begun
    [[nodiscard]] int chapterIndex() const { return _chapterIndex; }  ///< -1: before the scene's first one

    void seek(int sceneIndex, int timeMs);

protected:
    void initialize() override;

private:
    void follow(OndemandTimelineManagerEvent& event);

    std::shared_ptr<OndemandTimelineManager> _clock;
    int _sceneIndex = -1;
    int _chapterIndex = -1;
};

}  // namespace aulivo
