#include "foundation/video/LiveStreamObserverManager.h"

#include <gtest/gtest.h>

#include "data/settings/LiveDefine.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/media/ScriptedChannel.h"
#include "support/ManualTime.h"

namespace aulivo {
namespace {

TEST(LiveStreamObserverManagerTest, blamesTheEdgeOnlyForStreamsThatWereMadeAnew)
{
    testing::ManualTime time;
    LiveDefine::createWithObject(Value::record({}));
    LiveServerConnectionManager::relay()->connectionProxy()->setIdentifiedIp(u"127.0.0.1"_s);
    const auto core = LiveCore::getInstance();
    LiveRoomDataManager::getInstance()->publishing.set(true);
    for (const bool playsAlready : {false, true}) {
        const auto channel = make<testing::ScriptedChannel>();
        const auto observers = LiveStreamObserverManager::getInstance();
        observers->addPresenterObserver(make<LiveStreamObserver>(make<PlayStream>(channel), u"anna"_s, 2));
        if (playsAlready)
            channel->status("NetStream.Buffer.Full");
        core->dispatchEvent(make<LiveCoreEvent>(LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS));
        time.advance(6000);
        EXPECT_EQ(LiveStreamObserverManager::ownEdgeBlackList(),
                  playsAlready ? QStringList() : QStringList("127.0.0.1"));
        observers->destroy();
    }
}

}  // namespace
}  // namespace aulivo
