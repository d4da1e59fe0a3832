/*
 * Fills a participant either from a finished status object or from a record's fields by name. Both
 * ways start with a silent reset, after which the properties announce what differs from the
 * defaults, not from the participant's former state.
 */
#include "data/users/UserData.h"

#include "data/users/RemoteUserStatusData.h"
#include "data/wire.h"

namespace aulivo {

void UserData::initialize()
{
    uid.clear();
    pid.clear();
    transcodeSettings.clear();
    role.reset();
    isAVOffMode.reset();
    isAudioOffMode.reset();
    isVideoOffMode.reset();
    useExternalStreamSource.reset();
    audioVolume.reset();
}

void UserData::initData(const Value& data)
{
    // The qualified call runs just this class's reset, even when a derived class overrides
    // initialize().
    UserData::initialize();
    if (const auto status = data.toObject<RemoteUserStatusData>()) {
        takeStatus(*status);
        return;
    }
    // The setters can call listeners, so the loop runs over a copy and does not depend on the
    // record staying unchanged.
    const std::vector<Value::Entry> fields(data.entries().begin(), data.entries().end());
    for (const auto& [name, value] : fields)
        setField(name, value);
}

void UserData::takeStatus(const RemoteUserStatusData& status)
{
    // Name and pid come before the announcing properties, so a listener can already tell whose
    // state changed.
    uid = status.uid;
    pid = status.pid;
    isAVOffMode.set(status.isAVOffMode);
    isAudioOffMode.set(status.isAudioOffMode);
    isVideoOffMode.set(status.isVideoOffMode);
    useExternalStreamSource.set(status.isFMLE);
    multiBitrateLength = status.multiBitrateLength;
    isH264 = status.isH264;
    transcodeSettings = status.transcodeSettings;
    // A status tells only audience from host, so a host starts as assistant, never as presenter,
    // and no role event is sent.
    role.setSilently(status.isAudience ? ROLE_AUDIENCE : ROLE_ASSISTANT);
}

void UserData::setField(const QString& name, const Value& value)
{
    using Setter = void (*)(UserData&, const Value&);
    // Built once and shared by all participants. Transcode settings have no entry, so a record
    // leaves them empty after the reset.
    static const QHash<QString, Setter> setters = {
        {"uid", [](UserData& user, const Value& v) { user.uid = wire::text(v); }},
        {"pid", [](UserData& user, const Value& v) { user.pid = wire::text(v); }},
        {"role", [](UserData& user, const Value& v) { user.role.set(v); }},
        {"isAVOffMode", [](UserData& user, const Value& v) { user.isAVOffMode.set(v); }},
        {"isAudioOffMode", [](UserData& user, const Value& v) { user.isAudioOffMode.set(v); }},
        {"isVideoOffMode", [](UserData& user, const Value& v) { user.isVideoOffMode.set(v); }},
        {"useExternalStreamSource", [](UserData& user, const Value& v) { user.useExternalStreamSource.set(v); }},
        {"audioVolume", [](UserData& user, const Value& v) { user.audioVolume.set(v); }},
        {"multiBitrateLength",
         [](UserData& user, const Value& v) { user.multiBitrateLength = wire::count(v, limits::encoderStreams); }},
        {"isH264", [](UserData& user, const Value& v) { user.isH264 = v.truth(); }},
    };
    // An unknown name yields a null pointer and is skipped.
    if (const Setter set = setters.value(name))
        set(*this, value);
}

}  // namespace aulivo
