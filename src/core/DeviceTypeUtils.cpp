/*
 * Sorts the device into PC, tablet and smartphone by system markers, description text or screen
 * diagonal. The three facts are worked out together at the first query and kept in one shared
 * object, which the setters then overwrite singly.
 */
#include "core/DeviceTypeUtils.h"

#include <cmath>

#include "core/OSTypeUtils.h"
#include "runtime/object/Singletons.h"
#include "runtime/platform/Device.h"

namespace aulivo::DeviceTypeUtils {
namespace {

bool isTabletBySystem()
{
    if (OSTypeUtils::isiOS()) {
        const QString& description = Device::current().osDescription;
        const bool isNamed = description.contains(u"iPhone OS") || description.contains(u"iOS");
        // A description with neither name counts as a tablet, and so does one that has such a name
        // but also mentions an iPad.
        return !isNamed || description.contains(u"ipad", Qt::CaseInsensitive);
    }
    return !isToldByScreen() || screenDiagonal() >= TABLET_SCREEN_SIZE_INCH;
}

struct Class {
    bool isPC = !OSTypeUtils::isiOS() && !isToldByScreen() && !OSTypeUtils::isQnx();
    bool isTablet = isTabletBySystem();
    // Reads isTablet, so it has to be declared after it: members are initialized in the order of
    // declaration.
    bool isSmartPhone = !isTablet;
};

Class& deviceClass()
{
    return *Singletons::get<Class>([] { return std::make_shared<Class>(); });
}

}  // namespace

bool isPC()
{
    return deviceClass().isPC;
}

bool isTablet()
{
    return deviceClass().isTablet;
}

bool isSmartPhone()
{
    return deviceClass().isSmartPhone;
}

void setTablet(bool isTablet)
{
    deviceClass().isTablet = isTablet;
}

void setSmartPhone(bool isSmartPhone)
{
    deviceClass().isSmartPhone = isSmartPhone;
}

bool isToldByScreen()
{
    return OSTypeUtils::isAndroid() || Device::current().isHandset;
}

double screenDiagonal()
{
    const Device& device = Device::current();
    // A screen of 1200 by 1600 at 400 dots per inch measures 3 by 4 inches, so 5 across, which is
    // below the tablet limit of 6.1.
    return std::hypot(device.screen.width() / device.dotsPerInch, device.screen.height() / device.dotsPerInch);
}

}  // namespace aulivo::DeviceTypeUtils
