/*
 * Scales design sizes to the device, with a reduced factor on phones, and builds text formats at
 * that size.
 */
#include "app/SizeUtil.h"

#include "core/DeviceTypeUtils.h"
#include "runtime/value/Numbers.h"
#include "ui/QZMobileUtil.h"

namespace aulivo::SizeUtil {

double optimizeSize(double value)
{
    const double less = DeviceTypeUtils::isSmartPhone() ? ADJUST_SCALE : 0;
    // The step is taken off the factor, not the result: at scale 1.5, 80 becomes 80 * 1.25 = 100
    // on a phone and 120 elsewhere.
    return numbers::round(value * (QZMobileUtil::getOptimizeScale() - less));
}

TextFormat plainText(double designSize, QRgb colour)
{
    TextFormat format = QZMobileUtil::createTextFormat();
    format.size = optimizeSize(designSize);
    format.colour = colour;
    return format;
}

}  // namespace aulivo::SizeUtil
