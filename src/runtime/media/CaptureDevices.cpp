/*
 * Keeps the one CaptureDevices object in use, which makeSystemCaptureDevices() supplies until
 * setInstance() puts another in its place.
 */
#include "runtime/media/CaptureDevices.h"

#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

struct Current {
    std::shared_ptr<CaptureDevices> devices = makeSystemCaptureDevices();
};

Current& current()
{
    return *Singletons::get<Current>([] { return std::make_shared<Current>(); });
}

}  // namespace

CaptureDevices& CaptureDevices::instance()
{
    return *current().devices;
}

// References that instance() gave out earlier don't keep the old object alive.
void CaptureDevices::setInstance(std::shared_ptr<CaptureDevices> devices)
{
    current().devices = std::move(devices);
}

}  // namespace aulivo
