/*
 * Listens to the clock's DID_CHANGE_TIMELINE, works out the chapter for the reported time, and
 * dispatches an event only when scene or chapter differs from what it last stored. Seeking goes
 * through the clock, so the stored indices move when its event comes back to follow(), not in
 * seek() itself.
 */
#include "ondemand/player/OndemandChapterListComponentModel.h"

#include "ondemand/loading/OndemandData.h"
#include "ondemand/player/PlayerControllerComponentModelEvent.h"
#include "ondemand/timeline/OndemandTimelineManager.h"

namespace aulivo {
namespace {

/// The last one before the first that is yet to come.
int chapterAt(int timeMs, int scene)
{
    const auto recording = OndemandData::getInstance();
    const auto& chapters = recording->sceneData->chapter.at(scene);
    // With ascending chapters at 0, 60000 and 120000, a time of 60000 stops at the third, which
    // gives 1. A time before the first chapter, or an empty list, gives -1.
    const auto next =
        std::ranges::find_if(chapters, [&](const OndemandChapterData& chapter) { return chapter.time > timeMs; });
    return static_cast<int>(next - chapters.begin()) - 1;
}

}  // namespace

void OndemandChapterListComponentModel::initialize()
{
    ComponentModel::initialize();
    _clock = OndemandTimelineManager::getInstance();
    _clock->addEventListener(OndemandTimelineManagerEvent::DID_CHANGE_TIMELINE,
                             {this, &OndemandChapterListComponentModel::follow});
}

void OndemandChapterListComponentModel::follow(OndemandTimelineManagerEvent& event)
{
    using Told = PlayerControllerComponentModelEvent;
    const auto recording = OndemandData::getInstance();
    // Keeps at() in chapterAt from throwing; the cast makes a negative scene a huge number, which
    // is turned away too.
    if (!recording->sceneData || static_cast<std::size_t>(event.scene()) >= recording->sceneData->chapter.size())
        return;
    const int chapter = chapterAt(event.time(), event.scene());
    if (event.scene() == _sceneIndex && chapter == _chapterIndex)
        return;
    _sceneIndex = event.scene();
    _chapterIndex = chapter;
    dispatchEvent(make<Told>(Told::DID_UPDATE_CHAPTER_INFO_DATA));
}

void OndemandChapterListComponentModel::seek(int sceneIndex, int timeMs)
{
    _clock->changeScene(sceneIndex, timeMs);
}

}  // namespace aulivo
