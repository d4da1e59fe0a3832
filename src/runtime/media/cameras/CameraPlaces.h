#pragma once

#include "runtime/media/capture/CaptureDevices.h"
#include "runtime/object/Object.h"

namespace aulivo {

/// The machine's cameras, which are pulled out and put back at any time. Each keeps its place in the list meanwhile:
/// whoever has chosen one gets it back there, and never another that stands beside it.
class CameraPlaces final : public Object {
public:
    struct Device {
        QByteArray id;  ///< another one, perhaps, each time that it is put in
        CaptureDevices::Camera description;
    };
    /// What is plugged in right now.
    class Machine {
    public:
        virtual ~Machine() = default;
        [[nodiscard]] virtual std::vector<Device> cameras() = 0;
        /// Its pictures end without a word when it is pulled out; none come while another program has it.
        [[nodiscard]] virtual std::unique_ptr<CaptureDevices::Capture> open(
            const QByteArray& id, const CameraMode& mode, CaptureDevices::PictureReceiver receiver) = 0;
    };

    explicit CameraPlaces(std::unique_ptr<Machine> machine);

    /// All that there have been: who misses one puts it back.
    [[nodiscard]] std::vector<CaptureDevices::Camera> cameras();
    /// Runs whenever it can be had. Once it can't any more its picture turns black.
    [[nodiscard]] std::unique_ptr<CaptureDevices::Capture> open(int place, const CameraMode& mode,
                                                                CaptureDevices::PictureReceiver receiver);

private:
    class Lasting;
    struct Place {
        Device device;
        bool isTaken = true;
    };

    void look();

    std::unique_ptr<Machine> _machine;
    std::vector<Place> _places;
};

}  // namespace aulivo
