/*
 * Turns sizes in design units into sizes for the device at hand, and builds text formats on them.
 * Sizes are multiplied by one shared factor, which the first request picks from the kind of device
 * and its density, and which setOptimizeScale can replace. Sizes worked out before such a change
 * keep their old values.
 */
#include "ui/QZMobileUtil.h"

#include "core/DeviceTypeUtils.h"
#include "runtime/display/Node.h"
#include "runtime/object/ClassName.h"
#include "runtime/platform/Device.h"
#include "runtime/value/Numbers.h"
#include "ui/QZRuntimeType.h"

namespace aulivo::QZMobileUtil {
namespace {

double scale = 0;  // not chosen yet

double chooseScale()
{
    const double dpi = Device::current().dotsPerInch;
    if (DeviceTypeUtils::isPC())
        return SCALE_100;
    if (DeviceTypeUtils::isTablet())
        return dpi >= TABLET_FIRST_DPI ? SCALE_200 : SCALE_100;
    if (!DeviceTypeUtils::isSmartPhone())
        return SCALE_100;
    // The highest limit is asked first, so the first match is the right one: 400 dpi misses 480,
    // reaches 320 and gives 1.75.
    if (dpi >= SMARTPHONE_THIRD_DPI)
        return SCALE_262;
    if (dpi >= SMARTPHONE_SECOND_DPI)
        return SCALE_175;
    return dpi >= SMARTPHONE_FIRST_DPI ? SCALE_131 : SCALE_87;
}

}  // namespace

QString DEFAULT_FONT;
bool DEFAULT_EMBED_FONTS = false;

double getOptimizeScale()
{
    if (scale == 0)
        scale = chooseScale();
    return scale;
}

void setOptimizeScale(double value)
{
    scale = value;
}

double optimizeSize(double value, bool round)
{
    const double size = value * getOptimizeScale();
    return round ? numbers::round(size) : size;
}

TextFormat createTextFormat(TextFormat format)
{
    // The caller's family stays when no default font is set; size, leading and colour are replaced
    // in either case.
    if (!DEFAULT_FONT.isEmpty())
        format.family = DEFAULT_FONT;
    format.size = optimizeSize(DEFAULT_FONT_SIZE);
    format.leading = 8;
    format.colour = 0x000000;
    return format;
}

TextFormat createBoldTextFormat(TextFormat format)
{
    format = createTextFormat(std::move(format));
    format.bold = true;
    return format;
}

TextFormat boldText(double designSize, QRgb colour, TextFormat::Align align)
{
    TextFormat format = createBoldTextFormat();
    // Has to follow createBoldTextFormat, which sets the default size and black. With a factor of
    // 1.75, a design size of 18 gives 31.5, rounded to 32.
    format.size = optimizeSize(designSize);
    format.colour = colour;
    format.align = align;
    return format;
}

QString getRuntimeType()
{
    const bool isApplication = Device::current().playerType.compare(u"desktop", Qt::CaseInsensitive) == 0;
    return isApplication ? QZRuntimeType::APPLICATION : QZRuntimeType::PLUG_IN;
}

std::shared_ptr<Node> cacheAsBitmapInjection(const std::shared_ptr<Node>& target)
{
    if (target)
        target->cacheAsBitmap = true;
    return target;
}

QString getDisplayListPath(const Node* target)
{
    QString path;
    // Climbs to the root and puts each parent in front; a null target gives an empty path.
    for (const Node* node = target; node; node = node->parent())
        path.prepend(QStringLiteral("<%1(%2)>").arg(ClassName::of(*node), node->name()));
    return path;
}

}  // namespace aulivo::QZMobileUtil
