/*
 * Turns the scenes, pages and streams that a caller tells into the data files of a recording and
 * into the settings that point to them. scene() and page() collect; files() then takes one kind of
 * data from every scene at a time, so that place n in such a list belongs to the n-th scene told.
 * settings() has to name the files as files() does, hasTitles included, or its entries would lead
 * nowhere.
 */
#include "service/contents/RecordedSeminar.h"

#include <numeric>

namespace aulivo::service {
namespace {

Value listOf(const std::vector<int>& numbers)
{
    auto list = Value::list();
    for (const int number : numbers)
        list.append(number);
    return list;
}

Value fileEntry(const QString& folder, const QString& file)
{
    // A list of one record. Folder "abc" and file "video" give "files/abc/video", while files()
    // lists the same file as "abc/video".
    return Value::list({Value::record({{"file", u"files/"_s + folder + u'/' + file}})});
}

}  // namespace

RecordedScene& RecordedSeminar::scene(double seconds, const QString& title)
{
    // A deque does not move its elements when it grows at the end, so references to earlier scenes
    // stay good while more are added.
    return _scenes.emplace_back(seconds, title);
}

void RecordedSeminar::page(const QString& image, bool isSlide, const Value& drawings)
{
    // The first number is the kind: 0 for nothing, 1 for a picture, 2 for a slide, which leaves
    // the second field empty and has its image in the third. Pages count from 0 in the order of
    // the calls.
    _pages.push_back({image.isEmpty() ? Value::list({0, nullptr})
                                      : Value::list({isSlide ? 2 : 1, isSlide ? QString() : image, image}),
                      drawings});
}

template <class Part>
Value RecordedSeminar::ofEachScene(Part part) const
{
    auto list = Value::list();
    for (const RecordedScene& scene : _scenes)
        list.append(part(scene));
    return list;
}

Value RecordedSeminar::lengths() const
{
    // Scenes are told in seconds, the files have milliseconds: 60 becomes 60000.
    return ofEachScene([](const RecordedScene& scene) { return scene._seconds * 1000; });
}

std::vector<Value::Entry> RecordedSeminar::files(const QString& folder) const
{
    const auto at = [&](const QString& file) { return folder + u'/' + file; };
    std::vector<Value::Entry> files = {
        {at(u"video"_s),
         Value::record({{"meta", Value::record({{"rectime", lengths()},
                                                {"scene_order", listOf(order)},
                                                {"ignore_scene", listOf(leftOut)}})},
                        {"scene", ofEachScene([](const RecordedScene& scene) { return scene._video; })}})},
        {at(u"whiteboard"_s),
         Value::record({{"meta", Value::record({{"rectime", lengths()}})},
                        {"scene", ofEachScene([](const RecordedScene& scene) { return scene._pageChanges; })}})},
    };
    if (hasTitles) {
        files.emplace_back(
            at(u"scene"_s),
            Value::record({{"title", ofEachScene([](const auto& scene) { return scene._title; })},
                           {"chapter", ofEachScene([](const auto& scene) { return scene._chapters; })}}));
    }
    for (int page = 0; page < static_cast<int>(_pages.size()); ++page) {
        // A scene that did nothing on this page gives an empty list, which keeps the later scenes
        // in their places. Events on a page number for which page() was not called are left out,
        // as the loop goes over _pages.
        const auto events = ofEachScene([&](const RecordedScene& scene) {
            const auto found = scene._pages.find(page);
            return found == scene._pages.end() ? Value::list() : found->second;
        });
        const auto drawings = ofEachScene([&](const RecordedScene&) { return _pages[page].drawings; });
        files.emplace_back(at(u"page%1"_s.arg(page)),
                           Value::record({{"meta", Value::record({{"image", _pages[page].image}, {"tool", drawings}})},
                                          {"scene", events}}));
    }
    auto chat = Value::list();
    for (int scene = 0; scene < static_cast<int>(_scenes.size()); ++scene) {
        for (const Value& entry : _scenes[scene]._chat.items()) {
            // Place 2 gets the scene's index as told, not as played. It is set in a copy, so the
            // scene's own entry stays as it was.
            Value message = entry.deepCopy();
            message.set(2, scene);
            chat.append(message);
        }
    }
    files.emplace_back(at(u"chat"_s), Value::record({{"chat", chat}}));
    return files;
}

QString RecordedSeminar::fileAt(const QString& file, double speed)
{
    // "anna" stays "anna" at speed 1 and becomes "anna_x1.5" at 1.5.
    return speed == 1 ? file : u"%1_x%2"_s.arg(file).arg(speed);
}

Value RecordedSeminar::streamsAt(double speed) const
{
    const auto entries = [&](const std::vector<Stream>& streams, bool inAllResolutions) {
        auto list = Value::list();
        for (const Stream& stream : streams) {
            const QString file = fileAt(stream.file, speed);
            // A faster file is shorter: 150 s at speed 1.5 take 100 s.
            auto entry = Value::record({{"file", file}, {"duration", stream.seconds / speed}});
            // Height 360 adds a variant "anna_x1.5_360" with a bit rate of 720. Without heights
            // there is no "files" at all.
            if (inAllResolutions && !resolutions.empty()) {
                auto variants = Value::list();
                for (const int height : resolutions)
                    variants.append(Value::record(
                        {{"file", u"%1_%2"_s.arg(file).arg(height)}, {"resolution", height}, {"bitRate", height * 2}}));
                entry.set("files", variants);
            }
            list.append(entry);
        }
        return list;
    };
    return Value::record({{"speed", speed},
                          {"presenter", entries(presenter, true)},
                          {"audience", entries(audience, false)},
                          {"sharing", entries(sharing, false)},
                          {"movie", entries(movie, false)}});
}

Value RecordedSeminar::settings(const QString& folder) const
{
    auto pages = Value::list();
    for (int page = 0; page < static_cast<int>(_pages.size()); ++page)
        pages.append(fileEntry(folder, u"page%1"_s.arg(page))[0]);
    auto files = Value::record({{"video", fileEntry(folder, u"video"_s)},
                                {"whiteboard", fileEntry(folder, u"whiteboard"_s)},
                                {"page", pages},
                                {"chat", fileEntry(folder, u"chat"_s)}});
    if (hasTitles)
        files.set("scene", fileEntry(folder, u"scene"_s));
    auto furtherSpeeds = Value::list();
    // The first speed is skipped, since "flvPath" has the streams at speed 1.
    for (std::size_t i = 1; i < speeds.size(); ++i)
        furtherSpeeds.append(streamsAt(speeds[i]));
    double seconds = 0;
    for (int scene = 0; scene < static_cast<int>(_scenes.size()); ++scene) {
        // Scenes of 60, 60, 30 and 10 s with the last left out give 150. The order of playing does
        // not matter here.
        if (std::ranges::find(leftOut, scene) == leftOut.end())
            seconds += _scenes[scene]._seconds;
    }
    return Value::record({{"fsoPath", files},
                          {"flvPath", streamsAt(1)},
                          {"speedPlaybackFlvPath", furtherSpeeds},
                          {"totalDuration", seconds}});
}

}  // namespace aulivo::service
