/*
 * Runs one desktop sharing from start to end with a host, a sharing tool and a played server. The
 * host's script gives the orders, the answers gather in reports, and the server's word on the
 * sharing arrives as a remote event whose record lands in shared. Its key then serves to play the
 * desktop as a viewer would, and the picture is compared with the size of the shared screen.
 */
#include <gtest/gtest.h>

#include "business/sharing/DesktopSharingVideoComponentModelEvent.h"
#include "business/sharing/LiveDesktopSharingVideoComponentModel.h"
#include "data/sharing/DesktopSharingStatusData.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "host/Host.h"
#include "host/SharingTool.h"
#include "net/video/LiveStreamManager.h"
#include "runtime/media/pictures/PictureFeed.h"
#include "runtime/media/pictures/VideoPicture.h"
#include "runtime/media/streams/PlayStream.h"
#include "runtime/rtmp/RtmpConnection.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::waitFor;

TEST(Sharing, showsADesktopToEverybody)
{
    service::Seminar seminar;
    QStringList reports;
    testing::Host host(seminar.gateway().address(), [&](const QString& line) { reports.append(line); });
    ASSERT_TRUE(host.joins("Carl"));
    std::shared_ptr<DesktopSharingStatusData> shared;
    LiveRemoteEventDispatcher::getInstance()->addEventListener(
        RemoteEvent::UPDATE_SHARING_ACTIVATION,
        [&](const RemoteEvent& event) { shared = event.record<DesktopSharingStatusData>(); });

    const auto ownSeat = LiveDesktopSharingVideoComponentModel::getInstance();
    const testing::Heard told(*ownSeat, {DesktopSharingVideoComponentModelEvent::DID_START_DESKTOP_SHARING});

    const auto tool = make<testing::SharingTool>();
    // An order that finds no tool leaves a report at once, so it is repeated until none comes.
    // Clearing reports before each try also keeps those failures out of the final comparison,
    // whose list begins with Sharing.StartAccept.
    ASSERT_TRUE(waitFor([&] {
        reports.clear();
        host.script().play("share a desktop");
        return reports.isEmpty();  // else the tool hasn't been heard yet
    }));
    ASSERT_TRUE(waitFor([&] { return shared && shared->activation; }));
    EXPECT_EQ(told.size(), 1);
    EXPECT_FALSE(ownSeat->ns()) << "Carl has it before his eyes already";
    EXPECT_EQ(shared->captureWidth, 1024);
    EXPECT_EQ(shared->name, u"Carl"_s);
    const auto cdn = make<RtmpConnection>();
    cdn->connect(seminar.server().uri("cdn"));
    ASSERT_TRUE(waitFor([&] { return cdn->isConnected(); }));
    // The same desktop goes by two names: the manager's stream plays it under the key of this
    // sharing, the one over cdn under the fixed name "sharing". Both have to deliver 1024 x 768.
    for (const auto& [stream, name] : {std::pair(LiveStreamManager::getInstance()->createDownStream(), shared->key),
                                       {make<PlayStream>(cdn), u"sharing"_s}}) {
        stream->play(name);
        ASSERT_TRUE(waitFor([&] { return stream->pictures()->picture() != nullptr; })) << name.toStdString();
        EXPECT_EQ(stream->pictures()->picture()->size(), QSize(1024, 768));
    }

    host.script().play("stop sharing");
    // The listener replaces shared with the record of the newest event, so the pointer is read
    // afresh at each look.
    EXPECT_TRUE(waitFor([&] { return !shared->activation && reports.endsWith("Sharing.Terminated"); }));
    EXPECT_EQ(reports,
              QStringList({"Sharing.StartAccept", "Sharing.Started", "Sharing.Stopping", "Sharing.Terminated"}));
}

}  // namespace
}  // namespace aulivo
