#pragma once

#include <vector>

#include "data/ObservableRecord.h"
#include "data/users/UserDataPropertyChangeEvent.h"
#include "data/video/TranscodeSettings.h"

namespace aulivo {

class RemoteUserStatusData;

/// One participant as the client sees it. Announces real changes of role, off states, volume and external source with a
/// UserDataPropertyChangeEvent; by then the new value can be read here.
class UserData : public ObservableRecord<UserDataPropertyChangeEvent> {
    using Changed = UserDataPropertyChangeEvent;

public:
    enum Role : std::uint32_t {
        ROLE_AUDIENCE = 256,
        ROLE_OBSERVER = 272,  ///< may only watch
        ROLE_SPEAKER = 288,   ///< of the audience, and has the floor
        ROLE_ASSISTANT = 512,
        ROLE_PRESENTER = 528,
    };
    static constexpr double DEFAULT_AUDIO_VOLUME = 0.25;

    /// Starts over, then takes a RemoteUserStatusData or the fields of a record, by name.
    virtual void initData(const Value& data);
    void initialize() override;  ///< back to the values of a new record, silently; bitrates and H.264 stay

    QString uid;  ///< the shown name
    QString pid;  ///< the publish stream id
    std::vector<TranscodeSettings> transcodeSettings;
    int multiBitrateLength = 0;  ///< bitrate variants of an external source
    bool isH264 = false;

    Property<std::uint32_t> role{*this, "role", Changed::DID_CHANGE_ROLE, Announce::Changes, ROLE_AUDIENCE};
    Property<bool> isAVOffMode{*this, "isAVOffMode", Changed::DID_CHANGE_AV_OFF_MODE};  ///< away
    Property<bool> isAudioOffMode{*this, "isAudioOffMode", Changed::DID_CHANGE_AUDIO_OFF_MODE};
    Property<bool> isVideoOffMode{*this, "isVideoOffMode", Changed::DID_CHANGE_VIDEO_OFF_MODE};
    Property<bool> useExternalStreamSource{*this, "useExternalStreamSource", Changed::DID_CHANGE_USE_EXTARNAL_SOURCE};
    /// Of this participant's sound here, 0 to 1.
    Property<double> audioVolume{*this, "audioVolume", Changed::DID_CHANGE_AUDIO_VOLUME, Announce::Changes,
                                 DEFAULT_AUDIO_VOLUME};

    [[nodiscard]] bool asAudience() const { return role() <= ROLE_SPEAKER; }  ///< audience, observer or speaker
    [[nodiscard]] bool asHost() const { return role() >= ROLE_ASSISTANT; }
    [[nodiscard]] bool isAudience() const { return role() == ROLE_AUDIENCE; }
    [[nodiscard]] bool isSpeaker() const { return role() == ROLE_SPEAKER; }
    [[nodiscard]] bool isAssistant() const { return role() == ROLE_ASSISTANT; }
    [[nodiscard]] bool isPresenter() const { return role() == ROLE_PRESENTER; }
    [[nodiscard]] bool isEmpty() const { return uid.isEmpty() || pid.isEmpty(); }

protected:
    void setField(const QString& name, const Value& value);  ///< by name; unknown ones are skipped

private:
    void takeStatus(const RemoteUserStatusData& status);
};

}  // namespace aulivo
