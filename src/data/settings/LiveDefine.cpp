/*
 * Installs a new live record together with the CDN and sharing configurations nested in the same
 * login result, and tells listeners once all three have been set.
 */
#include "data/settings/LiveDefine.h"

#include "core/NotificationCenter.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/AkamaiConfiguration.h"
#include "data/sharing/Skiro3Configuration.h"

namespace aulivo {

void LiveDefine::createWithObject(const Value& data)
{
    replace(data);
    NotificationCenter::getDefaultCenter()->postNotificationByNameObject(
        SeminarSDKNotificationNames::nDidLiveDefineInitialize, {});
}

// Drops the record without emptying it, so whoever still holds a pointer can go on reading it.
void LiveDefine::forget()
{
    current() = {};
}

bool LiveDefine::isRehearsal() const
{
    return seminarId().contains(u"_rehearsal");
}

bool LiveDefine::optionAutoRecording() const
{
    return !isRehearsal() && settings::toFlag(getData()["autoRecOption"]);
}

bool LiveDefine::hasbannerImageURL() const
{
    return !bannerImageURL().isNothing();
}

void LiveDefine::destroy()
{
    CurrentDefine::destroy();
    // replace() holds a pointer of its own, so the object outlives this reset there.
    current().record.reset();
}

void LiveDefine::setData(const Value& data)
{
    SeminarDefine::setData(data);
    AkamaiConfiguration::create(data["akamaiConfig"]);
    Skiro3Configuration::create(data["sharingConfig"]);
}

}  // namespace aulivo
