#pragma once

#include <list>

#include "service/media/Camera.h"
#include "service/rtmp/RtmpServer.h"
#include "service/seminar/RoomStatus.h"

namespace aulivo::service {

/// Who comes and goes, presents and speaks, and how they can be seen and heard.
class Stage {
public:
    Stage(RtmpServer& server, Center& center, RoomStatus& status, Script& script);

    void speak(const QString& name);
    void stopSpeaking();  ///< whoever it is

private:
    struct Mode;

    void begin() { _center.setOpen(true); }
    void end();
    void join(const QString& name);
    void host(const QString& name);
    void leave(const QString& name);
    void present(const QString& name);
    void presentWithEncoder(const QString& name);
    void presentWithConverter(const QString& name);
    Person& presentAnew(const QString& name);
    void getReadyToPresent(const QString& name);
    void stopPresenting(const QString& name);
    void change(Person& person, const Mode& mode, bool isOn);
    void removeMicrophone(const QString& name);
    void removeCamera(const QString& name);

    void entered(const Person& person);
    void leaving(Person& person);
    void getReadyToSpeak(const QString& name);
    void goOnAir(Person& person, const QString& place);
    void startCamera(const Person& person);
    void startEncoder(const Person& person);
    void goOffAir(Person& person);
    [[nodiscard]] Value audience(const QString& word) const;
    [[nodiscard]] Value statusOf(const QString& name) const;  ///< null when there is nobody of that name

    RtmpServer& _server;
    Center& _center;
    RoomStatus& _status;
    double _beganMs = Schedule::instance().now();
    QString _presenter;
    QString _speaker;
    QString _nextSpeaker;
    std::map<QString, std::list<Camera>> _cameras;        // of those whom the script plays, by name
    std::map<QString, std::list<Camera>> _formerCameras;  // likewise, of those who have just gone off the air
    std::shared_ptr<Timer> _endOfChange = make<Timer>(5'000, 1);
};

}  // namespace aulivo::service
