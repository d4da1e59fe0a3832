/*
 * Describes the machine as one value that the whole process shares. `current` fills it from Qt
 * when first asked, unless `setCurrent` has stored one before. `fromOption` begins with the facts
 * of the real machine and puts a phone's or tablet's in their place, so the languages stay the
 * user's own.
 */
#include "runtime/platform/Device.h"

#include <QGuiApplication>
#include <QLocale>
#include <QRegularExpression>
#include <QScreen>
#include <QSysInfo>
#include <cmath>

namespace aulivo {
namespace {

const QString runtimeNumber = " 1,0,0,0";

std::optional<Device>& chosen()
{
    static std::optional<Device> device;
    return device;
}

QString platformCode()
{
#if defined(Q_OS_WIN)
    return "WIN";
#elif defined(Q_OS_MACOS)
    return "MAC";
#else
    return "LNX";
#endif
}

}  // namespace

const Device& Device::current()
{
    if (!chosen())
        chosen() = ofThisMachine();
    return *chosen();
}

void Device::setCurrent(Device device)
{
    // References that `current` gave out before stay valid and show the new values.
    chosen() = std::move(device);
}

Device Device::ofThisMachine(bool isHandset)
{
    Device device{.versionText = platformCode() + runtimeNumber,
                  .osDescription = QSysInfo::prettyProductName(),
                  .languages = QLocale::system().uiLanguages(),
                  .screen = {1280, 800},
                  .isHandset = isHandset};
    // Without an application or a screen, 1280 by 800 pixels at 96 dots per inch remain.
    if (const QScreen* screen = qGuiApp ? QGuiApplication::primaryScreen() : nullptr) {
        device.screen = screen->size() * screen->devicePixelRatio();
        device.dotsPerInch =
            isHandset ? densityOfHandset(device.screen, screen->physicalSize()) : screen->logicalDotsPerInch();
    }
    return device;
}

double Device::densityOfHandset(QSize pixels, QSizeF millimetres)
{
    constexpr double smallest = 2.5;  // inches from corner to corner: however it is held, these are the same
    constexpr double usual = 6;
    constexpr double largest = 9;
    const double told = std::hypot(millimetres.width(), millimetres.height()) / 25.4;
    // A screen of 68 by 151 millimetres measures 6.5 inches, so 1080 by 2400 pixels give about 404
    // dots per inch. One that says 0 by 0 counts as 6 inches: about 439.
    const bool isMeasured = millimetres == millimetres.toSize();  // displays tell whole ones, Qt makes up the rest
    const double inches = isMeasured && told >= smallest && told <= largest ? told : usual;
    return std::hypot(pixels.width(), pixels.height()) / inches;
}

std::optional<Device> Device::fromOption(const QString& option)
{
    // A density needs a size ahead of it: "phone@320" is refused.
    static const QRegularExpression form("^(phone|tablet)(?::(\\d{2,5})x(\\d{2,5})(?:@(\\d{2,4}))?)?$");
    const auto match = form.match(option);
    if (!match.hasMatch())
        return std::nullopt;
    const bool isPhone = match.captured(1) == u"phone";
    Device device = ofThisMachine();
    device.versionText = "AND" + runtimeNumber;
    device.osDescription = "Android";
    device.screen = isPhone ? QSize(720, 1280) : QSize(1280, 800);
    device.dotsPerInch = isPhone ? 320 : 160;
    if (match.hasCaptured(2))
        device.screen = {match.captured(2).toInt(), match.captured(3).toInt()};
    if (match.hasCaptured(4))
        device.dotsPerInch = match.captured(4).toInt();
    device.window = device.screen;
    return device;
}

}  // namespace aulivo
