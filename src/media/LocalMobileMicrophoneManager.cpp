/*
 * Keeps the user's mute and echo choices in one shared State, while LocalMicrophone holds the
 * gain. Muting follows from the gain reaching or leaving 0 in changeGain, and goes to the server
 * as an order. The choices outlast release, but init resets them.
 */
#include "media/LocalMobileMicrophoneManager.h"

#include "core/OSTypeUtils.h"
#include "media/LocalMicrophone.h"
#include "media/userStatusOrders.h"

namespace aulivo {
namespace {

struct State {
    bool isMuted = false;
    bool isUseEchoCancel = false;
};

State& state()
{
    return *Singletons::get<State>([] { return std::make_shared<State>(); });
}

void mute(bool isMuted)
{
    state().isMuted = isMuted;
    userStatusOrders::changeMuteMode(userStatusOrders::forMe(isMuted));
}

}  // namespace

void LocalMobileMicrophoneManager::init()
{
    state() = State();
    LocalMicrophone::getInstance()->initialize();
}

void LocalMobileMicrophoneManager::release()
{
    LocalMicrophone::getInstance()->release();
}

void LocalMobileMicrophoneManager::prepareEnterToLive()
{
    constexpr bool keepQuality = true;
    LocalMicrophone::getInstance()->getMicrophone(LocalMicrophone::DEFAULT_INDEX, keepQuality, isUseEchoCancel());
}

bool LocalMobileMicrophoneManager::canEchoCancel()
{
    return !OSTypeUtils::isiOS() && LocalMicrophone::canEchoCancel();
}

bool LocalMobileMicrophoneManager::isUseEchoCancel()
{
    return state().isUseEchoCancel;
}

void LocalMobileMicrophoneManager::setIsUseEchoCancel(bool isUsed)
{
    LocalMicrophone::getInstance()->setIsUseEchoCancel(isUsed);
    // Kept even when there is no microphone, for prepareEnterToLive to pass on with the next
    // choice.
    state().isUseEchoCancel = isUsed;
}

double LocalMobileMicrophoneManager::gain()
{
    return LocalMicrophone::getInstance()->gain();
}

void LocalMobileMicrophoneManager::changeGain(double value)
{
    if (value == gain())
        return;
    // Compares with the gain until now, so LocalMicrophone must be changed last. From 50 to 0
    // sends a mute, from there to 30 lifts it, and from 50 to 30 sends nothing.
    if (value == 0 && gain() > 0)
        mute(true);
    else if (state().isMuted && value > 0)
        mute(false);
    constexpr bool isRemembered = false;
    LocalMicrophone::getInstance()->changeGain(value, isRemembered);
}

void LocalMobileMicrophoneManager::repeatOrder()
{
    if (state().isMuted)
        mute(true);
}

}  // namespace aulivo
