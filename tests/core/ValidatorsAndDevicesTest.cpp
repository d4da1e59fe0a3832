/*
 * Checks how gateway replies are validated, how a required runtime version is compared and how
 * devices are classed. The validator test talks to a local HTTP server, where the report of an
 * incomplete reply arrives on its own, so the test has to wait for it. The other two tests replace
 * the current Device, which the whole process shares, and put back that of this machine when they
 * end.
 */
#include <gtest/gtest.h>

#include "core/DeviceTypeUtils.h"
#include "core/Utils.h"
#include "core/gateway/DocumentDefineValidator.h"
#include "core/gateway/OndemandDefineDataValidator.h"
#include "runtime/object/Singletons.h"
#include "runtime/platform/Device.h"
#include "service/http/HttpServer.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using Result = DefineDataValidatorType;

TEST(DefineDataValidator, reportsOnlyWhatIsIncomplete)
{
    service::HttpServer gateway;
    gateway.setMethod("FlashGateway.alertSeminarApplication", [](const auto&) { return Value(); });
    const QString url = gateway.url("/amf?session_key=k");
    const OndemandDefineDataValidator recording;
    EXPECT_EQ(recording.validate(nullptr, url), Result::EMPTY_DATA);
    EXPECT_EQ(recording.validate(Value::record({{"error", 1}}), url), Result::ERROR);
    // The empty error text doesn't count as an error, so this reply gets past the ERROR case and
    // is judged by its fields.
    const Value incomplete = Value::record({{"error", ""}, {"roomId", "r"}, {"password", "secret"}});
    EXPECT_EQ(recording.validate(incomplete, url), Result::INADEQUATE_DATA);

    // An ASSERT, because the next line takes the first call out of the list and must not run while
    // the list is empty.
    ASSERT_TRUE(testing::waitFor([&] { return !gateway.calls("FlashGateway.alertSeminarApplication").empty(); }));
    const QString summary = gateway.calls("FlashGateway.alertSeminarApplication").at(0).at(1).toText();
    EXPECT_TRUE(summary.contains(u"failed to login On-demand Player. (-103)\n"));
    EXPECT_TRUE(summary.endsWith(u"\troomId : r\n\tpassword : secret\n"));

    // An empty record is enough for fsoPath: the field has to be there, not to hold something.
    const Value document = Value::record({{"whiteboardFmsAddressList", Value::list({"h"})},
                                          {"roomId", "r"},
                                          {"ondemandId", "o"},
                                          {"fsoPath", Value::record()}});
    EXPECT_EQ(DocumentDefineValidator().validate(document, url), Result::VALID);
}

TEST(Utils, requiresAVersionOfTheRuntime)
{
    Device::setCurrent({.versionText = "LNX 33,1,1,98"});
    const std::pair<const char*, bool> cases[] = {
        {"33.1.1.98", true}, {"32.9.9.99", true}, {"33.1.2.0", false}, {"33.1", false}, {"9", false},
    };
    for (const auto& [required, isMet] : cases)
        EXPECT_EQ(Utils::validateRequiredPlayerVersion(required), isMet) << required;
    Device::setCurrent(Device::ofThisMachine());
}

TEST(DeviceTypeUtils, tellsPhonesFromTabletsByTheirScreen)
{
    struct Case {
        const char* versionText;
        const char* description;
        QSize screen;
        double dpi;
        bool isPC;
        bool isTablet;
        bool isHandset = false;
    };
    // Android goes by the screen: 480x800 at 240 dpi is 2 by 3.3 inches, a phone, and 800x960 at
    // 160 dpi is 5 by 6 inches, a tablet. The two IOS rows share one screen, so there the
    // description decides.
    const Case cases[] = {
        {"LNX 1", "Debian", {1280, 800}, 96, true, true},
        {"LNX 1", "Debian", {720, 1440}, 282, false, false, true},
        {"AND 1", "Android", {480, 800}, 240, false, false},
        {"AND 1", "Android", {800, 960}, 160, false, true},
        {"IOS 1", "iPhone OS 8 iPad4,1", {100, 100}, 300, false, true},
        {"IOS 1", "iPhone OS 8 iPhone6,1", {100, 100}, 300, false, false},
        {"QNX 1", "", {100, 100}, 300, false, true},
    };
    for (const Case& c : cases) {
        // Cleared before each case, so that no singleton carries an answer over from the device
        // before.
        Singletons::clear();
        Device::setCurrent({.versionText = c.versionText,
                            .osDescription = c.description,
                            .screen = c.screen,
                            .dotsPerInch = c.dpi,
                            .isHandset = c.isHandset});
        EXPECT_EQ(DeviceTypeUtils::isPC(), c.isPC) << c.description;
        EXPECT_EQ(DeviceTypeUtils::isTablet(), c.isTablet) << c.description;
        // Holds for a PC as well: the first case is a PC and a tablet at once, and so no phone.
        EXPECT_EQ(DeviceTypeUtils::isSmartPhone(), !c.isTablet) << c.description;
    }
    Device::setCurrent(Device::ofThisMachine());
}

}  // namespace
}  // namespace aulivo
