/*
 * Holds the one configuration that the static getters read. A login passes its stream and data
 * file lists to create, which installs a new object and fills it between two notifications.
 * makeAbrResolutionArray then adds the resolutions, so it has to run after create, whose new
 * object starts without them.
 */
#include "data/recording/OndemandRecDataConfiguration.h"

#include <set>

#include "core/NotificationCenter.h"
#include "core/Utils.h"
#include "data/recording/SpeedPlaybackData.h"
#include "data/settings/Setting.h"
#include "runtime/object/Singletons.h"

namespace aulivo {

const InternedName OndemandRecDataConfiguration::nOndemandRecDataConfigurationWillSet =
    Utils::intern("nOndemandRecDataConfigurationWillSet");
const InternedName OndemandRecDataConfiguration::nOndemandRecDataConfigurationDidSet =
    Utils::intern("nOndemandRecDataConfigurationDidSet");

// The former configuration may be freed here, so references from the list getters must not be kept
// across this call.
void OndemandRecDataConfiguration::create(const Value& flvPath, const Value& fsoPath)
{
    const auto fileNames = [](const Value& entries) {
        std::vector<QString> names;
        // An entry without a name still gets its item, since the place in the list counts.
        for (const Value& entry : entries.items())
            names.push_back(OndemandStreamData::fileName(entry, ".f4v"));
        return names;
    };
    // Only the first entry of a kind is used, and its name is taken without a codec ending.
    const auto firstFile = [&](const char* kind) { return settings::toText(fsoPath[kind][0]["file"]); };

    const auto center = NotificationCenter::getDefaultCenter();
    const auto configuration = make<OndemandRecDataConfiguration>();
    // The new object is current before it is filled, so the getters give empty lists when the
    // first notification is posted.
    current() = configuration;
    center->postNotificationByNameObject(nOndemandRecDataConfigurationWillSet, configuration);
    configuration->_presenter = OndemandStreamData::listOf(flvPath["presenter"]);
    configuration->_audience = OndemandStreamData::listOf(flvPath["audience"]);
    configuration->_sharing = OndemandStreamData::listOf(flvPath["sharing"]);
    configuration->_movie = OndemandStreamData::listOf(flvPath["movie"]);
    configuration->_videoFsoName = firstFile("video");
    configuration->_sceneFsoName = firstFile("scene");
    configuration->_whiteboardFsoName = firstFile("whiteboard");
    configuration->_pageFsoNames = fileNames(fsoPath["page"]);
    configuration->_chatFsoNames = fileNames(fsoPath["chat"]);
    center->postNotificationByNameObject(nOndemandRecDataConfigurationDidSet, configuration);
}

void OndemandRecDataConfiguration::makeAbrResolutionArray(const std::vector<SpeedPlaybackData>& speedPlaybackDatas)
{
    // The set drops duplicates and sorts downwards: streams with 360, 720 and 720, 1080 give 1080,
    // 720, 360.
    std::set<double, std::greater<>> resolutions;
    const auto collect = [&](const std::vector<OndemandStreamData>& streams) {
        for (const OndemandStreamData& stream : streams) {
            for (const double resolution : stream.resolutionArray())
                resolutions.insert(resolution);
        }
    };
    collect(presenterStreamDatas());
    for (const SpeedPlaybackData& speed : speedPlaybackDatas)
        collect(speed.presenterStreamDatas);
    current()->_resolutions.assign(resolutions.begin(), resolutions.end());
}

// Starts with an empty configuration, so the getters work before the first create. The reference
// lets create swap the pointer itself.
std::shared_ptr<OndemandRecDataConfiguration>& OndemandRecDataConfiguration::current()
{
    struct Current {
        std::shared_ptr<OndemandRecDataConfiguration> configuration = make<OndemandRecDataConfiguration>();
    };
    return Singletons::get<Current>([] { return std::make_shared<Current>(); })->configuration;
}

}  // namespace aulivo
