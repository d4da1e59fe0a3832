#include <numbers>

#include "runtime/media/cameras/CameraPlaces.h"
#include "runtime/media/cameras/SystemCameras.h"
#include "runtime/media/capture/SyntheticCapture.h"
#include "runtime/media/capture/SystemMicrophone.h"
#include "runtime/media/sound/SoundServer.h"
#include "runtime/platform/Device.h"

namespace aulivo {
namespace {

class SystemCaptureDevices final : public CaptureDevices {
public:
    std::vector<Camera> cameras() override
    {
        // Synthetic cameras stand in for an empty list and are not added to real ones.
        auto all = _cameras->cameras();
        if (all.empty() && isDevicePlayed())
            all = {{u"Synthetic front camera"_s, u"front"_s}, {u"Synthetic back camera"_s, u"back"_s}};
        return all;
    }

    QStringList microphones() override
    {
        // No list yet differs from an empty list: the first gives one placeholder name unless the
        // device is played, the second gives no names at all.
        const auto known = _sound->microphones();
        if (!known && !isDevicePlayed())
            return {u"Microphone"_s};  // the sound server may come later, and nobody asks for it then
        QStringList names;
        for (const SoundServer::Microphone& microphone : known.value_or(Microphones()))
            names += microphone.name;
        if (names.isEmpty() && isDevicePlayed())
            names += u"Synthetic microphone"_s;
        return names;
    }

    std::unique_ptr<Capture> openCamera(int index, const CameraMode& mode, PictureReceiver receiver) override
    {
        // With no real camera even index 0 fails this test. It then leads to the synthetic front
        // camera on a played device, and to null on others.
        if (index < static_cast<int>(_cameras->cameras().size()))
            return _cameras->open(index, mode, std::move(receiver));
        if (!isDevicePlayed())
            return nullptr;
        const double hue = index == 0 ? 0 : std::numbers::pi / 2;
        return makeSyntheticCamera(mode, std::move(receiver), hue);
    }

    std::unique_ptr<Capture> openMicrophone(int index, bool cancelsEcho, SoundReceiver receiver) override
    {
        const auto known = _sound->microphones().value_or(Microphones());
        if (known.empty() && isDevicePlayed())
            return makeSyntheticMicrophone(std::move(receiver));
        // The cast makes a negative index huge, so it counts as past the end. With three
        // microphones, index 2 opens the third by its id, while 0 and 3 pass an empty id, which
        // means the desktop's choice.
        const bool isChosen = index == 0 || static_cast<std::size_t>(index) >= known.size();
        return openSystemMicrophone(isChosen ? std::string() : known[index].id, cancelsEcho, std::move(receiver));
    }

    // Desktops ask nobody before a program sees and hears them: we do, in their place.
    QString permission(Kind kind) override
    {
        const auto known = _permissions.find(kind);
        return known == _permissions.end() ? u"unknown"_s : known->second;
    }

    void askPermission(Kind kind, std::function<void(const QString&)> answer) override
    {
        // Without anybody to ask, the answer is what is known already, "unknown" at first.
        if (!question())
            return answer(permission(kind));
        _question = question()(kind, [this, kind, answer = std::move(answer)](bool isAllowed) {
            // Stored before the answer goes out, so that permission() agrees with it when the
            // listener calls back.
            _permissions[kind] = isAllowed ? u"granted"_s : u"denied"_s;
            answer(_permissions[kind]);
        });
    }

    void withdrawQuestion() override { _question.reset(); }

    void forgetPermissions() override
    {
        withdrawQuestion();
        _permissions.clear();
    }

    bool canCancelEcho() override { return true; }  // a synthetic microphone hears none

private:
    using Microphones = std::vector<SoundServer::Microphone>;

    static bool isDevicePlayed() { return Device::current().window.has_value(); }

    std::shared_ptr<CameraPlaces> _cameras = make<CameraPlaces>(std::make_unique<SystemCameras>());
    std::shared_ptr<SoundServer> _sound = SoundServer::instance();
    std::map<Kind, QString> _permissions;  // as answered
    std::shared_ptr<void> _question;       // that the user has been asked last
};

}  // namespace

std::shared_ptr<CaptureDevices> makeSystemCaptureDevices()
{
    return std::make_shared<SystemCaptureDevices>();
}

}  // namespace aulivo
