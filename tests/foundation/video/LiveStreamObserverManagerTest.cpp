/*
 * Plays streams over a scripted channel under the observer manager and checks how it judges
 * silence. One test expects the edge to be blacklisted only if the stream had not filled its
 * buffer before a refresh was requested; the other expects a slow start to cause no second play
 * request.
 */
#include "foundation/video/LiveStreamObserverManager.h"

#include <gtest/gtest.h>

#include "data/settings/LiveDefine.h"
#include "foundation/LiveCore.h"
#include "foundation/LiveRoomDataManager.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/media/codecs/MediaTag.h"
#include "runtime/media/streams/ScriptedChannel.h"
#include "support/Heard.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

TEST(LiveStreamObserverManagerTest, blamesTheEdgeOnlyForStreamsThatWereMadeAnew)
{
    LiveDefine::createWithObject(Value::record({}));
    // This is the address expected in the blacklist when the edge is blamed.
    LiveServerConnectionManager::relay()->connectionProxy()->setIdentifiedIp(u"127.0.0.1"_s);
    const auto core = LiveCore::getInstance();
    LiveRoomDataManager::getInstance()->publishing.set(true);
    // The blaming round comes first, so the second round also shows that its entry does not
    // outlive destroy().
    for (const bool playsAlready : {false, true}) {
        const auto channel = make<testing::ScriptedChannel>();
        const auto observers = LiveStreamObserverManager::getInstance();
        const auto stream = make<PlayStream>(channel);
        observers->addPresenterObserver(make<LiveStreamObserver>(stream, u"anna"_s, 2));
        stream->play(u"anna"_s);
        if (playsAlready)
            channel->status("NetStream.Buffer.Full");
        core->dispatchEvent(make<LiveCoreEvent>(LiveCoreEvent::DID_REQUEST_REFRESH_STREAMS));
        letPass(6000);
        EXPECT_EQ(LiveStreamObserverManager::ownEdgeBlackList(),
                  playsAlready ? QStringList() : QStringList("127.0.0.1"));
        observers->destroy();
    }
}

/// Microphones may send nothing while nobody speaks.
TEST(LiveStreamObserverManagerTest, letsFirstWordsBeGatheredHoweverLateTheyBegin)
{
    LiveDefine::createWithObject(Value::record({}));
    const auto core = LiveCore::getInstance();
    LiveRoomDataManager::getInstance()->publishing.set(true);
    const auto channel = make<testing::ScriptedChannel>();
    const auto stream = make<PlayStream>(channel);
    stream->receiveVideo(false);
    // In seconds, while letPass counts milliseconds: the sound below has to span more than 8000 to
    // fill this buffer.
    constexpr double bufferTime = 8;
    stream->setBufferTime(bufferTime);
    const auto observers = LiveStreamObserverManager::getInstance();
    observers->addPresenterObserver(make<LiveStreamObserver>(stream, u"anna"_s, bufferTime));
    stream->play(u"anna"_s);
    channel->status("NetStream.Play.Start");
    letPass(7000);
    const AudioTag sound{.codec = AudioTag::Codec::ALaw, .sampleRate = 8000, .data = "\xD5\xD5"};
    // Sends 90 tags stamped 0 to 8900, each followed by a wait of 100, so media time keeps pace
    // with the clock. The buffer can fill only near the end, about 15 seconds after play, and the
    // observer must stay patient until then.
    for (std::uint32_t ms = 0; ms < 9000; ms += 100, letPass(100))
        channel->onMedia({RtmpMessage::Type::Audio, 1, ms, sound.toBody()});
    EXPECT_EQ(channel->commands.filter("play(anna").size(), 1) << "to ask again drops what is held";
    EXPECT_EQ(stream->state(), PlayStream::State::There);
}

}  // namespace
}  // namespace aulivo
