/*
 * Maps the positions "front" and "back" to camera indexes and chooses between them through
 * LocalCamera. The indexes are found by choosing the cameras in turn and are then kept in one
 * shared State, which init leaves in place except for the position. Turning the picture off goes
 * to LocalCamera and, as an order, to the server.
 */
#include "media/LocalMobileCameraManager.h"

#include <utility>

#include "media/LocalCamera.h"
#include "media/userStatusOrders.h"

namespace aulivo {
namespace {

constexpr int NONE_INDEX = LocalCamera::NONE_INDEX;

struct State {
    QString position = u"unknown"_s;
    int front = NONE_INDEX;  // found once
    int back = NONE_INDEX;
};

State& state()
{
    return *Singletons::get<State>([] { return std::make_shared<State>(); });
}

/// Tries one camera after the other, the first one last.
void findCameras()
{
    // The indexes stay at NONE_INDEX, so a later choice tries again once cameras are accepted.
    if (!LocalCamera::isAcceptCamera())
        return;
    State& found = state();
    std::vector<int> others;
    // Counting down leaves camera 0 chosen at the end, and of two cameras with the same position
    // the lower index wins. Each try is a real choice, with its events and its remembered name.
    for (int index = static_cast<int>(LocalCamera::names().size()) - 1; index >= 0; --index) {
        const auto camera = LocalCamera::getInstance()->getCamera(index, false);
        if (!camera || camera->index() != index)
            continue;  // it can't be had: that is still the one before
        if (camera->position() == u"front")
            found.front = index;
        else if (camera->position() == u"back")
            found.back = index;
        else
            others.insert(others.begin(), index);
    }
    if (others.empty())
        return;
    if (found.front == NONE_INDEX)
        found.front = others.front();
    // Cameras 0 and 1 without positions give front 0 and back 1. A single one, 0, becomes both. If
    // 0 says it is the front one, the list holds just 1, which becomes the back.
    if (found.back == NONE_INDEX)
        found.back = others.size() > 1 && others.front() == found.front ? others[1] : others.front();
}

/// A single camera is both, until there is another one.
void takeInSecond()
{
    State& found = state();
    // The names are counted anew, as a camera may have been added since: with both indexes at 0
    // and two names, back becomes 1.
    if (found.front == found.back && found.front != NONE_INDEX && LocalCamera::names().size() > 1)
        found.back = found.front == 0 ? 1 : 0;
}

std::shared_ptr<CameraDevice> choose(const QString& position, int State::* index)
{
    // Stores the new position and compares the old one, so asking twice for the same position
    // gives false the second time.
    const bool isAnother = std::exchange(state().position, position) != position;
    if (state().*index == NONE_INDEX)
        findCameras();
    if (isAnother)  // who only looks at the own camera, perhaps while speaking, keeps it
        takeInSecond();
    // Read only now, through the member pointer, because both steps above may have changed the
    // index.
    return LocalCamera::getInstance()->getCamera(state().*index);
}

}  // namespace

void LocalMobileCameraManager::init()
{
    state().position = State().position;
    LocalCamera::getInstance()->initialize();
}

void LocalMobileCameraManager::release()
{
    LocalCamera::getInstance()->release();
}

void LocalMobileCameraManager::prepareEnterToLive()
{
    if (!LocalCamera::isAcceptCamera())
        return;
    if (state().front == NONE_INDEX || state().back == NONE_INDEX)
        findCameras();
    if (currentCameraPosition() == u"back")
        backCamera();
    else
        frontCamera();
    // Needs the camera chosen above, as the mode is set on that device.
    LocalCamera::getInstance()->setPropertyForCamera(false);
}

QString LocalMobileCameraManager::currentCameraPosition()
{
    return state().position;
}

std::shared_ptr<CameraDevice> LocalMobileCameraManager::currentCamera()
{
    return LocalCamera::getInstance()->camera();
}

std::shared_ptr<CameraDevice> LocalMobileCameraManager::frontCamera()
{
    return choose(u"front"_s, &State::front);
}

std::shared_ptr<CameraDevice> LocalMobileCameraManager::backCamera()
{
    return choose(u"back"_s, &State::back);
}

void LocalMobileCameraManager::changeVideoOffMode(bool off)
{
    if (off == isVideoOffMode())
        return;
    LocalCamera::getInstance()->setVideoOff(off);
    userStatusOrders::changeVideoOffMode(userStatusOrders::forMe(off));
}

bool LocalMobileCameraManager::isVideoOffMode()
{
    return LocalCamera::getInstance()->isVideoOff();
}

void LocalMobileCameraManager::repeatOrder()
{
    // Sends the order directly: changeVideoOffMode(true) would return at once, since the picture
    // is already off.
    if (isVideoOffMode())
        userStatusOrders::changeVideoOffMode(userStatusOrders::forMe(true));
}

}  // namespace aulivo
