#pragma once

#include <QSize>
#include <QStringList>
#include <optional>

namespace aulivo {

/// The facts of the machine that the client runs on. Fixed before the first view is made: sizes depend on them.
struct Device {
    QString versionText;  ///< of the runtime: a platform code, a blank and a comma-separated number
    QString osDescription;
    QStringList languages;  ///< as the user prefers them, best first
    QSize screen;           ///< pixels
    double dotsPerInch = 96;
    bool isHandset = false;  ///< a phone, whose screen tells how large things are, as on mobile systems
    QString playerType = QStringLiteral("Desktop");  ///< of the runtime; this one is always an installed application
    std::optional<QSize> window;                     ///< the size that a played device gives the client's window

    [[nodiscard]] static const Device& current();
    static void setCurrent(Device device);  ///< for start options and tests

    [[nodiscard]] static Device ofThisMachine(bool isHandset = false);
    /// In dots per inch. Some displays don't know how large their screen is, or make it up.
    [[nodiscard]] static double densityOfHandset(QSize pixels, QSizeF millimetres);
    /// A device to play: "phone", "tablet", or either with its size and density, as in "phone:1080x1920@480".
    [[nodiscard]] static std::optional<Device> fromOption(const QString& option);
};

}  // namespace aulivo
