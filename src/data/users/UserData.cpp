#include "data/users/UserData.h"

#include "data/users/RemoteUserStatusData.h"
#include "data/users/UserDataPropertyChangeEvent.h"
#include "data/wire.h"

namespace aulivo {

void UserData::initialize()
{
    uid.clear();
    pid.clear();
    transcodeSettings.clear();
    _role = ROLE_AUDIENCE;
    _isAVOffMode = false;
    _isAudioOffMode = false;
    _isVideoOffMode = false;
    _useExternalStreamSource = false;
    _audioVolume = DEFAULT_AUDIO_VOLUME;
}

void UserData::initData(const Value& data)
{
    UserData::initialize();
    if (const auto status = data.toObject<RemoteUserStatusData>()) {
        takeStatus(*status);
        return;
    }
    const std::vector<Value::Entry> fields(data.entries().begin(), data.entries().end());
    for (const auto& [name, value] : fields)
        setField(name, value);
}

void UserData::takeStatus(const RemoteUserStatusData& status)
{
    uid = status.uid;
    pid = status.pid;
    setAVOffMode(status.isAVOffMode);
    setAudioOffMode(status.isAudioOffMode);
    setVideoOffMode(status.isVideoOffMode);
    setUseExternalStreamSource(status.isFMLE);
    multiBitrateLength = status.multiBitrateLength;
    isH264 = status.isH264;
    transcodeSettings = status.transcodeSettings;
    _role = status.isAudience ? ROLE_AUDIENCE : ROLE_ASSISTANT;
}

void UserData::setField(const QString& name, const Value& value)
{
    using Setter = void (*)(UserData&, const Value&);
    static const QHash<QString, Setter> setters = {
        {"uid", [](UserData& user, const Value& v) { user.uid = wire::text(v); }},
        {"pid", [](UserData& user, const Value& v) { user.pid = wire::text(v); }},
        {"role", [](UserData& user, const Value& v) { user.setRole(v.toUInt32()); }},
        {"isAVOffMode", [](UserData& user, const Value& v) { user.setAVOffMode(v.truth()); }},
        {"isAudioOffMode", [](UserData& user, const Value& v) { user.setAudioOffMode(v.truth()); }},
        {"isVideoOffMode", [](UserData& user, const Value& v) { user.setVideoOffMode(v.truth()); }},
        {"useExternalStreamSource", [](UserData& user, const Value& v) { user.setUseExternalStreamSource(v.truth()); }},
        {"audioVolume", [](UserData& user, const Value& v) { user.setAudioVolume(v.toNumber()); }},
        {"multiBitrateLength", [](UserData& user, const Value& v) { user.multiBitrateLength = v.toInt32(); }},
        {"isH264", [](UserData& user, const Value& v) { user.isH264 = v.truth(); }},
    };
    if (const Setter set = setters.value(name))
        set(*this, value);
}

template <class T>
void UserData::change(T& field, const T& value, const QString& eventType, const char* property)
{
    if (field == value)
        return;
    const T oldValue = std::exchange(field, value);
    dispatchEvent(UserDataPropertyChangeEvent::createUpdateEvent(eventType, share(this), QString::fromLatin1(property),
                                                                 oldValue, value));
}

void UserData::setRole(std::uint32_t role)
{
    change(_role, role, UserDataPropertyChangeEvent::DID_CHANGE_ROLE, "role");
}

void UserData::setAVOffMode(bool off)
{
    change(_isAVOffMode, off, UserDataPropertyChangeEvent::DID_CHANGE_AV_OFF_MODE, "isAVOffMode");
}

void UserData::setAudioOffMode(bool off)
{
    change(_isAudioOffMode, off, UserDataPropertyChangeEvent::DID_CHANGE_AUDIO_OFF_MODE, "isAudioOffMode");
}

void UserData::setVideoOffMode(bool off)
{
    change(_isVideoOffMode, off, UserDataPropertyChangeEvent::DID_CHANGE_VIDEO_OFF_MODE, "isVideoOffMode");
}

void UserData::setUseExternalStreamSource(bool use)
{
    change(_useExternalStreamSource, use, UserDataPropertyChangeEvent::DID_CHANGE_USE_EXTARNAL_SOURCE,
           "useExternalStreamSource");
}

void UserData::setAudioVolume(double volume)
{
    change(_audioVolume, volume, UserDataPropertyChangeEvent::DID_CHANGE_AUDIO_VOLUME, "audioVolume");
}

}  // namespace aulivo
