#include "data/settings/LiveDefine.h"

#include "core/NotificationCenter.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/settings/AkamaiConfiguration.h"
#include "data/settings/CurrentDefine.h"
#include "data/sharing/Skiro3Configuration.h"

namespace aulivo {

void LiveDefine::createWithObject(const Value& data)
{
    auto& current = CurrentDefine<LiveDefine>::get();
    if (const auto previous = current.record)
        previous->destroy();
    current.record = make<LiveDefine>(Key());
    current.record->setData(data);
    current.initialized = true;
    NotificationCenter::getDefaultCenter()->postNotificationByNameObject(
        SeminarSDKNotificationNames::nDidLiveDefineInitialize, {});
}

std::shared_ptr<LiveDefine> LiveDefine::getInstance()
{
    return CurrentDefine<LiveDefine>::get().record;
}

void LiveDefine::forget()
{
    CurrentDefine<LiveDefine>::get() = {};
}

bool LiveDefine::initialized()
{
    return CurrentDefine<LiveDefine>::get().initialized;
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
    auto& current = CurrentDefine<LiveDefine>::get();
    current.initialized = false;
    current.record.reset();
    SeminarDefine::destroy();
}

void LiveDefine::setData(const Value& data)
{
    SeminarDefine::setData(data);
    AkamaiConfiguration::create(data["akamaiConfig"]);
    Skiro3Configuration::create(data["sharingConfig"]);
}

}  // namespace aulivo
