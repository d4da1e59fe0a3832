/*
 * Gives tests a recording by filling the settings and data singletons directly, with the same
 * files a played server would hold. A test calls load() first and then works with clock(), both of
 * which reach the same global state, so only one recording is loaded at a time.
 */
#pragma once

#include <gtest/gtest.h>

#include "data/settings/OndemandDefine.h"
#include "ondemand/loading/OndemandDataUtil.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "service/contents/RecordedSeminar.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {

/// A recording that is loaded without a server, and its clock in the test's hands.
class LoadedRecording : public ::testing::Test {
public:
    static void load(const service::RecordedSeminar& seminar, const Value& more = Value::record())
    {
        Value settings = seminar.settings(u"r"_s);
        // Set before the caller's entries are laid over it, so that "more" can still choose
        // another value.
        settings.set("stretchCoefficient", 1);
        for (const auto& [key, value] : more.entries())
            settings.set(key, value);
        OndemandDefine::createWithObject(settings);
        for (const auto& [path, data] : seminar.files(u"r"_s)) {
            if (path == u"r/video")
                OndemandDataUtil::addVideo(data);
            else if (path == u"r/scene")
                OndemandDataUtil::addScenes(data);
            else if (path == u"r/whiteboard")
                OndemandDataUtil::addWhiteboard(data);
            else if (path == u"r/chat")
                OndemandDataUtil::addChat(data);
            else
                OndemandDataUtil::addPage(data);
        }
        // Comes after the files, as it stands in for the titles they lack.
        if (!seminar.hasTitles)
            OndemandDataUtil::addDefaultScenes();
    }

protected:
    using Clock = OndemandTimelineManagerEvent;

    // Members of a derived fixture are gone by the time this runs, so models held there never
    // outlive the singletons.
    ~LoadedRecording() override { Singletons::clear(); }

    [[nodiscard]] static std::shared_ptr<OndemandTimelineManager> clock()
    {
        return OndemandTimelineManager::getInstance();
    }
};

}  // namespace aulivo
