#pragma once

#include <vector>

#include "data/video/TranscodeSettings.h"
#include "runtime/event/EventSource.h"

namespace aulivo {

class RemoteUserStatusData;

/// One participant as the client sees it. Announces real changes of role, off states, volume and external source with a
/// UserDataPropertyChangeEvent; by then the new value can be read here.
class UserData : public EventSource {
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

    [[nodiscard]] std::uint32_t role() const { return _role; }
    void setRole(std::uint32_t role);
    [[nodiscard]] bool isAVOffMode() const { return _isAVOffMode; }  ///< away
    void setAVOffMode(bool off);
    [[nodiscard]] bool isAudioOffMode() const { return _isAudioOffMode; }
    void setAudioOffMode(bool off);
    [[nodiscard]] bool isVideoOffMode() const { return _isVideoOffMode; }
    void setVideoOffMode(bool off);
    [[nodiscard]] bool useExternalStreamSource() const { return _useExternalStreamSource; }
    void setUseExternalStreamSource(bool use);
    [[nodiscard]] double audioVolume() const { return _audioVolume; }  ///< of this participant's sound here, 0 to 1
    void setAudioVolume(double volume);

    [[nodiscard]] bool asAudience() const { return _role <= ROLE_SPEAKER; }  ///< audience, observer or speaker
    [[nodiscard]] bool asHost() const { return _role >= ROLE_ASSISTANT; }
    [[nodiscard]] bool isAudience() const { return _role == ROLE_AUDIENCE; }
    [[nodiscard]] bool isSpeaker() const { return _role == ROLE_SPEAKER; }
    [[nodiscard]] bool isAssistant() const { return _role == ROLE_ASSISTANT; }
    [[nodiscard]] bool isPresenter() const { return _role == ROLE_PRESENTER; }
    [[nodiscard]] bool isEmpty() const { return uid.isEmpty() || pid.isEmpty(); }

protected:
    void setField(const QString& name, const Value& value);  ///< by name; unknown ones are skipped

private:
    /// Stores a value and announces it when it is new.
    template <class T>
    void change(T& field, const T& value, const QString& eventType, const char* property);
    void takeStatus(const RemoteUserStatusData& status);

    std::uint32_t _role = ROLE_AUDIENCE;
    bool _isAVOffMode = false;
    bool _isAudioOffMode = false;
    bool _isVideoOffMode = false;
    bool _useExternalStreamSource = false;
    double _audioVolume = DEFAULT_AUDIO_VOLUME;
};

}  // namespace aulivo
