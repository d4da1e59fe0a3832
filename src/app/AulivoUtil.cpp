#include "app/AulivoUtil.h"

#include <QRegularExpression>

#include "core/DeviceTypeUtils.h"
#include "core/OSTypeUtils.h"
#include "runtime/platform/Device.h"

namespace aulivo::AulivoUtil {

void setDeviceType()
{
    if (!OSTypeUtils::isAndroid())
        return;
    const bool isTablet = DeviceTypeUtils::screenDiagonal() >= TABLET_SCREEN_SIZE_INCH;
    DeviceTypeUtils::setTablet(isTablet);
    DeviceTypeUtils::setSmartPhone(!isTablet);
}

int getIOSMajorVersion()
{
    if (!OSTypeUtils::isiOS())
        return 0;
    static const QRegularExpression form("^(?:iOS|iPhone OS) (\\d+)[\\d.]+ [A-Za-z0-9,]+$");
    return form.match(Device::current().osDescription).captured(1).toInt();
}

}  // namespace aulivo::AulivoUtil
