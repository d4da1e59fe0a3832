/*
 * Stands in for the machine's cameras and microphones, and provides the fixture that installs
 * them. Tests write the public fields to say what is plugged in, permitted and answered, and read
 * others to see what was asked, opened or is running. The fixture also gives each test a storage
 * folder of its own and records the orders meant for the center server.
 */
#pragma once

#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "data/settings/LiveDefine.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/files/Folders.h"
#include "runtime/media/capture/CaptureDevices.h"
#include "runtime/media/pictures/VideoPicture.h"
#include "runtime/object/Error.h"

namespace aulivo::testing {

/// Cameras and microphones that a test plugs in and out, and a user who answers questions for permission.
class PlayedDevices final : public CaptureDevices {
public:
    std::vector<Camera> cameras() override { return pluggedIn; }
    QStringList microphones() override { return pluggedInMicrophones; }
    std::unique_ptr<Capture> openCamera(int index, const CameraMode&, PictureReceiver receive) override
    {
        // Whoever holds the capture owns the index, so dropping the capture ends the run that the
        // weak pointer watches.
        struct Running final : Capture {
            std::shared_ptr<int> index;
        };
        auto capture = std::make_unique<Running>();
        // A camera opened while another runs gets no index, and the first one stays the running
        // one. A test thus notices a switch that doesn't close the old camera first.
        if (running.expired())
            running = capture->index = std::make_shared<int>(index);
        // The picture comes before the caller has the capture in hand, and only once for each
        // opening.
        if (const auto picture = pictures.find(index); picture != pictures.end())
            receive(picture->second);
        return capture;
    }
    std::unique_ptr<Capture> openMicrophone(int, bool isEchoCancelled, SoundReceiver) override
    {
        // Only the manner of opening is recorded; no sound is ever delivered.
        opened += isEchoCancelled ? u"without echo"_s : u"as it is"_s;
        return nullptr;
    }

    QString permission(Kind kind) override { return permissions[kind]; }
    void askPermission(Kind kind, std::function<void(const QString&)> answer) override
    {
        asked += kind == Kind::Camera ? "camera" : "microphone";
        // Stored before the answer is given, so that permission() already tells the new state
        // within the callback. An empty answer is stored, too, before the exception.
        permissions[kind] = answers[kind];
        if (permissions[kind].isEmpty())
            throw Error("The system can't ask.");
        answer(permissions[kind]);
    }
    bool canCancelEcho() override { return cancelsEcho; }

    std::vector<Camera> pluggedIn = {{u"Back"_s, u"back"_s}, {u"Front"_s, u"front"_s}};
    std::map<int, std::shared_ptr<const VideoPicture>> pictures;  // which they send; the others send nothing
    QStringList pluggedInMicrophones = {u"Built-in"_s, u"Headset"_s};
    std::map<Kind, QString> permissions = {{Kind::Camera, u"granted"_s}, {Kind::Microphone, u"granted"_s}};
    std::map<Kind, QString> answers;
    QStringList asked;
    QStringList opened;          // the microphones
    std::weak_ptr<int> running;  // the camera: no other can run beside it
    bool cancelsEcho = false;
};

class DevicesTest : public ::testing::Test {
protected:
    DevicesTest()
    {
        folders::setStorage(folder.path());
        CaptureDevices::setInstance(devices);
        LiveDefine::createWithObject(Value::record());
        LiveServerConnectionManager::center()->addEventListener(
            LiveServerConnectionManager::DID_CALL_WHILE_DISCONNECT, [this](Event& event) {
                // An order becomes its method name and the mode of its first argument, such as
                // "changeVideoOffMode true".
                orders += event.value()["methodName"].toText() + u' ' + event.value()["argument"][0]["mode"].toText();
            });
    }
    // The storage is reset here, before the field with the temporary folder deletes it.
    ~DevicesTest() override { folders::setStorage({}); }

    QTemporaryDir folder;
    std::shared_ptr<PlayedDevices> devices = std::make_shared<PlayedDevices>();
    QStringList orders;  // to the center server, which nobody has connected
};

}  // namespace aulivo::testing
