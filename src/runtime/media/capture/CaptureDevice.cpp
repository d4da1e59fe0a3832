/*
 * Tells listeners when capturing begins and ends, and passes on the answer about permission.
 */
#include "runtime/media/capture/CaptureDevice.h"

namespace aulivo {

CaptureDevice::Session::Session(const std::shared_ptr<CaptureDevice>& device) : _device(device)
{
    device->dispatchEvent(activity, true);
}

CaptureDevice::Session::~Session()
{
    // The hardware stops before listeners hear of it.
    capture.reset();
    if (const auto device = _device.lock())
        device->dispatchEvent(activity, false);
}

CaptureDevice::CaptureDevice(CaptureDevices::Kind kind, int index, QString name)
    : _kind(kind), _index(index), _name(std::move(name))
{
}

void CaptureDevice::requestPermission()
{
    // Holds the device, so that it is still there when the answer comes.
    CaptureDevices::instance().askPermission(
        _kind, [self = share(this)](const QString& answer) { self->dispatchEvent(permissionStatus, answer); });
}

}  // namespace aulivo
