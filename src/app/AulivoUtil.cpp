/*
 * Sorts devices into phones and tablets by their screens, and reads the major version of iOS from
 * the system's description.
 */
#include "app/AulivoUtil.h"

#include <QRegularExpression>

#include "core/DeviceTypeUtils.h"
#include "core/OSTypeUtils.h"
#include "runtime/platform/Device.h"

namespace aulivo::AulivoUtil {
namespace {

/// Phones have grown long enough to pass for tablets; what they lack is width.
bool hasRoomForTabletLayouts()
{
    constexpr double unitsPerInch = 160;
    const Device& device = Device::current();
    // Pixels over dots per inch give inches: 1080 pixels at 420 dpi make about 411 units, too few
    // for a tablet, while 1200 at 320 make exactly 600, which is enough.
    return std::min(device.screen.width(), device.screen.height()) / device.dotsPerInch * unitsPerInch >=
           TABLET_SHORTER_SIDE;
}

}  // namespace

void setDeviceType()
{
    if (!DeviceTypeUtils::isToldByScreen())
        return;
    const bool isTablet = DeviceTypeUtils::screenDiagonal() >= TABLET_SCREEN_SIZE_INCH && hasRoomForTabletLayouts();
    DeviceTypeUtils::setTablet(isTablet);
    DeviceTypeUtils::setSmartPhone(!isTablet);
}

int getIOSMajorVersion()
{
    if (!OSTypeUtils::isiOS())
        return 0;
    // "iOS 9.3.5 iPhone5,1" gives 9; a description of another form captures nothing, which toInt()
    // turns into 0.
    static const QRegularExpression form("^(?:iOS|iPhone OS) (\\d+)[\\d.]+ [A-Za-z0-9,]+$");
    return form.match(Device::current().osDescription).captured(1).toInt();
}

}  // namespace aulivo::AulivoUtil
