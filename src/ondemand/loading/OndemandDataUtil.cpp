/*
 * Converts file contents into what OndemandData holds and brings the lists with an item per scene
 * to one numbering: left-out scenes are dropped and gaps filled, so that the same index fits them
 * all. addVideo sets ignoreScene and recTimes, on which this numbering rests, and the other
 * functions rely on both. Scenes and chapters beyond fixed limits are cut off.
 */
#include "ondemand/loading/OndemandDataUtil.h"

#include "data/recording/OndemandDesktopSharingStatusData.h"
#include "data/recording/OndemandMovieEventData.h"
#include "data/recording/OndemandVideoAvatarEventData.h"
#include "data/recording/OndemandVideoData.h"
#include "data/recording/OndemandVideoStatusData.h"
#include "data/recording/OndemandVideoStatusDataForPid.h"
#include "data/recording/RecordEventConst.h"
#include "data/recording/recordedDrawing.h"
#include "data/settings/OndemandDefine.h"
#include "data/wire.h"
#include "ondemand/loading/OndemandData.h"
#include "ondemand/timeline/SceneOrderManager.h"

namespace aulivo {
namespace {

// Far more than people record
constexpr std::size_t mostScenes = 500;
constexpr std::size_t mostChapters = 1000;  // in all of them

std::shared_ptr<OndemandData> recording()
{
    // Asked for anew each time, as init() makes way for an empty object.
    return OndemandData::getInstance();
}

/// The items of a list with one for each recorded scene, without those of scenes that are left out.
std::vector<Value> ofShownScenes(const Value& list)
{
    std::vector<Value> shown;
    int storedIndex = 0;
    for (const Value& item : list.items()) {
        // storedIndex counts left-out scenes too: with ignoreScene [1], the items a, b, c have the
        // indices 0, 1, 2, and a and c remain. Once the limit is reached it stands still, which no
        // longer matters.
        if (shown.size() < mostScenes && recording()->sceneOf(storedIndex++).has_value())
            shown.push_back(item);
    }
    return shown;
}

/// The same, with an item for each scene that is played, also when the list is too short or isn't there.
std::vector<Value> forEachScene(const Value& list)
{
    auto shown = ofShownScenes(list);
    // Pads with empty values or cuts, so recTimes must be complete by now; addVideo fills it
    // through ofShownScenes for that reason.
    shown.resize(recording()->recTimes.size());
    return shown;
}

std::vector<int> integersOf(const Value& list)
{
    std::vector<int> numbers;
    for (const Value& item : list.items())
        numbers.push_back(item.toInt32());
    return numbers;
}

template <class Event>
OndemandRecordData<Event> eventsOf(const Value& scenes)
{
    OndemandRecordData<Event> record;
    for (const Value& scene : forEachScene(scenes)) {
        auto& events = record.scene.emplace_back();
        events.reserve(scene.size());
        for (const Value& entry : scene.items())
            events.push_back(make<Event>(entry));
    }
    return record;
}

/// None for what a player has no use for.
std::shared_ptr<OndemandEventData> videoEvent(const Value& entry)
{
    using Code = RecordEventConst;
    switch (entry[0].toInt32()) {
    case Code::ADD_USER:
    case Code::REMOVE_USER:
    case Code::ADD_AUDIENCE:
    case Code::REMOVE_AUDIENCE: return make<OndemandVideoData>(entry);
    case Code::AV_OFF:
    case Code::AUDIO_OFF: return make<OndemandVideoStatusData>(entry);
    case Code::VIDEO_OFF: return make<OndemandVideoStatusDataForPid>(entry);
    case Code::CHANGE_USER_AVATAR: return make<OndemandVideoAvatarEventData>(entry);
    case Code::NOTICE_SHARING_CLIENTS: return make<OndemandDesktopSharingStatusData>(entry);
    case Code::CHANGE_MOVIE_STATUS: return make<OndemandMovieEventData>(entry);
    default: return nullptr;
    }
}

/// What happened together with a scene's first event counts as having been so from its start.
OndemandRecordData<OndemandEventData>::Scene videoScene(const Value& entries)
{
    OndemandRecordData<OndemandEventData>::Scene events;
    // Read from the raw first entry, even when that is one videoEvent skips. Events with the times
    // 120, 120 and 300 thus end up at 0, 0 and 300.
    const int startTime = OndemandEventData(entries[0]).eventTime();
    for (const Value& entry : entries.items()) {
        const auto event = videoEvent(entry);
        if (!event)
            continue;
        if (event->eventTime() == startTime)
            event->setEventTime(0);
        events.push_back(event);
    }
    return events;
}

/// [kind, path of a picture, path of a slide]
QString imageOf(const Value& image)
{
    constexpr int picture = 1;
    constexpr int slide = 2;
    const int kind = image[0].toInt32();
    if (kind != picture && kind != slide)
        return {};
    // A slide's path stands at place 2; a shorter list falls back to place 1, where a picture's
    // path is.
    return wire::text(image[kind == slide && image.size() > 2 ? 2 : 1]);
}

OndemandPageMetaDataObject metaOf(const Value& data)
{
    OndemandPageMetaDataObject meta;
    meta.image = imageOf(data["image"]);
    meta.scale = forEachScene(data["scale"]);
    for (const Value& entries : forEachScene(data["tool"])) {
        auto& drawings = meta.tool.emplace_back();
        for (const Value& entry : entries.items()) {
            if (auto drawing = recordedDrawing(entry))
                drawings.push_back(std::move(drawing));
        }
    }
    // Place 0 is not read. With fewer than three items the status keeps its default values.
    for (const Value& status : forEachScene(data["status"]))
        meta.status.push_back(status.size() > 2 ? make<AnimationSwfStatusData>(status[1].truth(), status[2].toNumber())
                                                : make<AnimationSwfStatusData>());
    return meta;
}

}  // namespace

void OndemandDataUtil::addVideo(const Value& data)
{
    const Value meta = data["meta"];
    const auto target = recording();
    target->sceneOrder = integersOf(meta["scene_order"]);
    target->ignoreScene = integersOf(meta["ignore_scene"]);
    // sceneOf searches this list by halving, so it must be sorted before ofShownScenes is called
    // below.
    std::ranges::sort(target->ignoreScene);
    target->recTimes.clear();
    for (const Value& ms : ofShownScenes(meta["rectime"]))
        target->recTimes.push_back(ms.toNumber() * OndemandDefine::getInstance()->stretchCoefficient());

    target->videoData.emplace();
    for (const Value& entries : forEachScene(data["scene"]))
        target->videoData->scene.push_back(videoScene(entries));
    // Called once order, left-out scenes and lengths are in place; addDefaultScenes later asks it
    // for the numbers.
    SceneOrderManager::getInstance()->init();
}

void OndemandDataUtil::addScenes(const Value& data)
{
    OndemandSceneData scenes;
    // Anything but text becomes an empty title, so that the following ones keep their scene.
    for (const Value& title : forEachScene(data["title"]))
        scenes.title.append(title.isText() ? wire::text(title) : QString());
    // Used up by the scenes in turn: after 990 chapters in the first, a second with 30 keeps 10
    // and the third gets an empty list.
    std::size_t left = mostChapters;
    for (const Value& entries : forEachScene(data["chapter"])) {
        auto& chapters = scenes.chapter.emplace_back();
        for (const Value& entry : entries.items().first(std::min(left, entries.items().size())))
            chapters.push_back({.title = wire::text(entry[1]), .time = entry[0].toInt32()});
        left -= chapters.size();
    }
    recording()->sceneData = std::move(scenes);
}

void OndemandDataUtil::addDefaultScenes()
{
    const auto order = SceneOrderManager::getInstance();
    OndemandSceneData scenes;
    for (int scene = 0; scene < static_cast<int>(recording()->recTimes.size()); ++scene) {
        // Titles count from 1: scene 0 is "Scene 1" unless a scene order gives it another number.
        const int number = order->useSceneOrder() ? order->getOrderIndex(scene) : scene;
        scenes.title.append(u"Scene "_s + QString::number(number + 1));
        scenes.chapter.emplace_back();
    }
    recording()->sceneData = std::move(scenes);
}

void OndemandDataUtil::addWhiteboard(const Value& data)
{
    recording()->whiteboardData = eventsOf<OndemandChangePageData>(data["scene"]);
}

void OndemandDataUtil::addPage(const Value& data)
{
    // The place in this collection is the page index, so an empty file must add a page as well.
    recording()->pageDataCollection.push_back(
        {eventsOf<OndemandWhiteboardEventData>(data["scene"]), metaOf(data["meta"])});
}

void OndemandDataUtil::addChat(const Value& data)
{
    auto& scenes = recording()->chatData.scene;
    // With several chat files, later calls find the size already right, and their messages join
    // the earlier ones.
    scenes.resize(recording()->recTimes.size());
    for (const Value& entry : data["chat"].items()) {
        // Messages carry the recorded scene number: with ignoreScene [0], number 2 goes to scene
        // 1, and number 0 is dropped.
        const auto scene = recording()->sceneOf(entry[2].toInt32());
        // sceneOf does not check the range: -1 or a number past the end comes back as an index.
        if (scene && *scene >= 0 && static_cast<std::size_t>(*scene) < scenes.size())
            scenes[*scene].push_back(make<OndemandChatMessageData>(entry));
    }
}

}  // namespace aulivo
