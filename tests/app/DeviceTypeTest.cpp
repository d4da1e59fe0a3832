/*
 * Sets up a number of phones and tablets as the current device, lets AulivoUtil classify it and
 * reads the outcome back through DeviceTypeUtils. Exactly one of tablet and smartphone has to hold
 * in each case.
 */
#include <gtest/gtest.h>

#include "app/AulivoUtil.h"
#include "core/DeviceTypeUtils.h"
#include "runtime/object/Singletons.h"
#include "runtime/platform/Device.h"

namespace aulivo {
namespace {

TEST(AulivoUtil, takesNoLongPhoneForATablet)
{
    struct Case {
        const char* device;
        bool isTablet;
    };
    // Size in pixels doesn't decide: the phone with 1080x2400 has far more of them than the tablet
    // with 1024x600. Either kind also comes in both orientations.
    for (const Case& c : {Case{"phone:720x1280@320", false},
                          {"phone:720x1600@320", false},
                          {"phone:1080x2400@420", false},
                          {"phone:2400x1080@420", false},
                          {"tablet:1024x600@160", true},
                          {"tablet:600x1024@160", true},
                          {"tablet:1200x1920@320", true},
                          {"tablet:1280x800@160", true}}) {
        SCOPED_TRACE(c.device);
        Singletons::clear();
        Device::setCurrent(*Device::fromOption(QString::fromLatin1(c.device)));
        AulivoUtil::setDeviceType();
        EXPECT_EQ(DeviceTypeUtils::isTablet(), c.isTablet);
        EXPECT_EQ(DeviceTypeUtils::isSmartPhone(), !c.isTablet);
    }
    // The current device outlives this test, so the real one is put back for those that follow.
    Device::setCurrent(Device::ofThisMachine());
}

}  // namespace
}  // namespace aulivo
