/*
 * Keeps the capture devices and the user question that the whole program shares, in one object
 * held by Singletons.
 */
#include "runtime/media/capture/CaptureDevices.h"

#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

struct Current {
    std::shared_ptr<CaptureDevices> devices = makeSystemCaptureDevices();
    CaptureDevices::Question question;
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

void CaptureDevices::setInstance(std::shared_ptr<CaptureDevices> devices)
{
    // References that instance() gave out earlier end here, unless somebody else still holds the
    // old devices.
    current().devices = std::move(devices);
}

void CaptureDevices::setQuestion(Question question)
{
    current().question = std::move(question);
}

const CaptureDevices::Question& CaptureDevices::question()
{
    return current().question;
}

}  // namespace aulivo
