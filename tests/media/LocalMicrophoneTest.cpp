/*
 * Checks on played devices how a microphone is taken, which settings pass on to the next one, and
 * how gain and echo cancelling outlast a seminar. LocalMicrophone makes the microphones;
 * LocalMobileMicrophoneManager adds the user's wishes and orders muting for all through the center
 * server, which the fixture records.
 */
#include "media/LocalMicrophone.h"

#include "PlayedDevices.h"
#include "media/LocalMobileMicrophoneManager.h"
#include "support/Heard.h"

namespace aulivo {
namespace {

using Told = LocalMicrophoneEvent;
using Manager = LocalMobileMicrophoneManager;

class LocalMicrophoneTest : public testing::DevicesTest {
protected:
    /// "none" for a plain microphone.
    [[nodiscard]] QString echoMode() const
    {
        // Listening opens the device, so each call of this helper adds one entry to the devices'
        // opened list.
        static_cast<void>(local->microphone()->listen({}));
        const auto& options = local->microphone()->echoCancelling;
        return options ? options->mode : u"none"_s;
    }

    std::shared_ptr<LocalMicrophone> local = LocalMicrophone::getInstance();
};

TEST_F(LocalMicrophoneTest, takesANewOneEachTimeWithTheOldSettings)
{
    const auto first = local->getMicrophone(1);
    first->settings.rate = 22;
    local->changeGain(30);
    first->settings.silenceLevel = 40;
    const testing::Heard heard(*local, {Told::WILL_CHANGE, Told::CHANGE});
    // The same index still yields a new microphone, unlike with cameras.
    const auto second = local->getMicrophone(1);
    EXPECT_EQ(heard, QStringList({"willChange", "change"}));
    EXPECT_NE(second, first);
    EXPECT_EQ(second->settings.rate, 22);
    EXPECT_EQ(second->settings.gain, 30);
    EXPECT_EQ(second->settings.silenceLevel, 0) << "a quiet voice would not be sent";

    EXPECT_EQ(local->getMicrophone(2), second) << "there is no such microphone";
    EXPECT_EQ(local->getDefaultMicrophone()->name(), u"Headset"_s);
}

TEST_F(LocalMicrophoneTest, cancelsEchoOnDemandOnMobileDevicesAndElsewhereAlways)
{
    local->getMicrophone();
    EXPECT_EQ(echoMode(), u"none"_s);
    devices->cancelsEcho = true;
    local->getMicrophone();
    EXPECT_EQ(echoMode(), u"speakerMute"_s);
    local->setIsUseEchoCancel(true);
    EXPECT_EQ(echoMode(), u"fullDuplex"_s);

    LocalMicrophone::setIsMobile(true);
    local->getMicrophone(1);
    EXPECT_EQ(echoMode(), u"none"_s);
    local->changeGain(70);
    // The gain of 20 is not kept: switching echo cancelling takes a microphone with the remembered
    // 70.
    constexpr bool isRemembered = false;
    local->changeGain(20, isRemembered);
    Manager::setIsUseEchoCancel(true);
    EXPECT_EQ(echoMode(), u"fullDuplex"_s);
    EXPECT_EQ(local->index(), 1);
    EXPECT_EQ(local->gain(), 70);
    Manager::setIsUseEchoCancel(false);
    EXPECT_EQ(echoMode(), u"none"_s);
    // One entry for each of the six mode checks above. The device is opened without echo just for
    // fullDuplex; speakerMute opens it as it is.
    EXPECT_EQ(devices->opened,
              QStringList({"as it is", "as it is", "without echo", "as it is", "without echo", "as it is"}));
}

TEST_F(LocalMicrophoneTest, isMutedForAllWhileItsGainIsZero)
{
    Manager::prepareEnterToLive();
    // Only crossing zero gives an order: 80 none, the first 0 mutes, the second is no change, 30
    // unmutes, 60 none.
    for (const double gain : {80, 0, 0, 30, 60})
        Manager::changeGain(gain);
    EXPECT_EQ(orders, QStringList({"changeMuteMode true", "changeMuteMode false"}));
    Manager::changeGain(0);
    // A new start forgets the muting, so raising the gain afterwards has nothing to undo.
    Manager::init();
    Manager::prepareEnterToLive();
    orders.clear();
    Manager::changeGain(40);
    EXPECT_EQ(orders, QStringList()) << "it was no longer muted";
}

TEST_F(LocalMicrophoneTest, isUsedAsTheUserWantsUntilTheNextSeminar)
{
    devices->cancelsEcho = true;
    LocalMicrophone::setIsMobile(true);
    Manager::changeGain(0);  // before there is one
    Manager::setIsUseEchoCancel(true);
    // Releasing keeps the gain of 0 and the echo cancelling for the next entry; init() brings back
    // a gain of 50 and no cancelling.
    for (const bool isNextSeminar : {false, true}) {
        if (isNextSeminar)
            Manager::init();
        else
            Manager::release();
        EXPECT_FALSE(local->microphone());
        Manager::prepareEnterToLive();
        EXPECT_EQ(local->microphone()->settings.gain, isNextSeminar ? 50 : 0);
        EXPECT_EQ(echoMode(), isNextSeminar ? u"none"_s : u"fullDuplex"_s);
    }
}

}  // namespace
}  // namespace aulivo
