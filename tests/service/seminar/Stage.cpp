/*
 * Brings people into the seminar and puts them on the air as presenter or speaker, on the word of
 * a script or a client. Clients reach entered() and leaving() through the center's listeners,
 * people of the script through join(), host() and leave(). goOnAir() and goOffAir() do the work
 * for both roles: they set the copies to the CDN and move cameras between _cameras and
 * _formerCameras, where these run on until the timer clears them. _presenter and _speaker hold
 * names, empty for nobody.
 */
#include "service/seminar/Stage.h"

namespace aulivo::service {
namespace {

// An empty codec means that the camera sends no picture.
QString pictureOf(const Person& person)
{
    return person.hasCamera ? TestMovie().videoCodec : QString();
}

QString soundOf(const Person& person)
{
    return person.hasMicrophone ? TestMovie().audioCodec : QString();
}

// The form in which hosts get the audience, in the news of arrivals as well as in answers to their
// searches.
Value rowOf(const Person& person)
{
    return Value::list({person.name, person.publishId, person.userId});
}

}  // namespace

/// What people switch on and off about themselves.
struct Stage::Mode {
    // The sentence that switches the mode on; its first word is the name of the person.
    const char* on;
    const char* off;
    // Points to the flag in Person, so that change() can serve all modes alike.
    bool Person::* isOn;
    const char* order;  ///< with which clients ask for it
    // Broadcast when anyone but the presenter does it, as a record with "pid" and "mode".
    const char* news;
    // Broadcast instead when the presenter does it, as a list of publish id and mode.
    const char* newsOfPresenter;
    // Has to be a name that RoomStatus knows, or change() ends in an Error.
    const char* roomStatus;  ///< what it means for the room when the presenter does it
};

Stage::Stage(RtmpServer& server, Center& center, RoomStatus& status, Script& script)
    : _server(server), _center(center), _status(status)
{
    script.teach("the seminar begins", this, &Stage::begin);  // again: it is on from the start
    script.teach("the seminar ends", this, &Stage::end);
    script.teach("WHO joins", this, &Stage::join);
    script.teach("WHO hosts", this, &Stage::host);
    script.teach("WHO leaves", this, &Stage::leave);
    script.teach("WHO presents", this, &Stage::present);
    script.teach("WHO presents with an encoder", this, &Stage::presentWithEncoder);
    script.teach("WHO presents with a converter", this, &Stage::presentWithConverter);
    script.teach("WHO gets ready to present", this, &Stage::getReadyToPresent);
    script.teach("WHO stops presenting", this, &Stage::stopPresenting);
    script.teach("WHO speaks", this, &Stage::speak);
    script.teach("WHO gets ready to speak", this, &Stage::getReadyToSpeak);
    script.teach("the speaker stops", this, &Stage::stopSpeaking);
    script.teach("WHO has no microphone", this, &Stage::removeMicrophone);
    script.teach("WHO has no camera", this, &Stage::removeCamera);

    // Static, because the functions below keep references to the modes long after the constructor
    // is done.
    static const Mode modes[] = {
        {"WHO goes away", "WHO comes back", &Person::isAway, "changeAwayMode", "setAway", "updateAwayModeOfPresenter",
         "absence of the presenter"},
        {"WHO mutes", "WHO unmutes", &Person::isMuted, "changeMuteMode", "setMute", "updateAudioOffModeOfPresenter",
         "silence of the presenter"},
        {"WHO hides", "WHO appears", &Person::isCameraOff, "changeVideoOffMode", "updateVideoOffMode",
         "updateVideoOffModeOfPresenter", "audio mode"},
    };
    for (const Mode& mode : modes) {
        // The person is looked up when the line happens, not when it is taught, as nobody is there
        // yet.
        script.teach(mode.on, [this, &mode](const auto& words) { change(_center.person(words[0]), mode, true); });
        script.teach(mode.off, [this, &mode](const auto& words) { change(_center.person(words[0]), mode, false); });
        center.setAnswer(mode.order, [this, &mode](Person& asking, const Value& order) {
            change(asking, mode, order["mode"].truth());
            return order;
        });
    }

    _endOfChange->addEventListener(Timer::timer, [this] { _formerCameras.clear(); });
    center.listenToEntering([this](const Person& person) { entered(person); });
    center.listenToLeaving([this](Person& person) { leaving(person); });
    center.setAnswer("getSpeaker", [this](const auto&, const auto&) { return statusOf(_speaker); });
    // The asking client gets the presenter by a call of its own; the answer itself is empty.
    center.setAnswer("getPresentationChairman", [this](const Person& asking, const auto&) {
        _center.call(asking, "setPresentationChairman", statusOf(_presenter));
        return nullptr;
    });
    center.setAnswer("coercionExit", [this](const auto&, const Value& publishId) {
        // A copy of the name, since leave() may erase the person that holds it while still using
        // it.
        leave(QString(_center.target(publishId).name));
        return nullptr;
    });
    center.setAnswer("getAudienceForRandom", [](const auto&, const auto&) { return Value::list(); });
    center.setAnswer("getAudienceUsersLength",
                     [this](const auto&, const auto&) { return Value::list({audience("").size()}); });
    // Gives the word back along with the rows; without a word, the whole audience is listed.
    center.setAnswer("searchAudienceByUserName", [this](const auto&, const Value& word) {
        return Value::list({word, audience(word.isNothing() ? QString() : word.toText())});
    });
}

void Stage::end()
{
    // The news goes out while the room is still open.
    _center.broadcast("endSeminar");
    _center.setOpen(false);
}

// Who is there already stays as they are, so other sentences can call this just to make sure of
// the person.
void Stage::join(const QString& name)
{
    if (!_center.find(name))
        entered(_center.add(name));
}

void Stage::host(const QString& name)
{
    if (_center.find(name))
        return;
    auto& person = _center.add(name);
    // Set before entered(), which chooses by it whether hosts hear of a new host or of a new
    // listener.
    person.isHost = true;
    entered(person);
}

void Stage::leave(const QString& name)
{
    auto& person = _center.person(name);
    if (person.client)
        return _center.call(person, "coercionExit");  // clients leave by themselves
    // Before the person is erased, as the news needs their ids and roles.
    leaving(person);
    _center.people().erase(name);
}

void Stage::present(const QString& name)
{
    // Who presents but went off the air after "WHO stops presenting" gets past this and goes on
    // the air again.
    if (name == _presenter && _center.person(name).isOnAir)
        return;
    host(name);
    auto& person = _center.person(name);
    // host() leaves people alone who are in the room already, so someone from the audience becomes
    // a host only here.
    person.isHost = true;
    // The former presenter leaves the air before the new one takes the same stream on the CDN.
    if (!_presenter.isEmpty() && _presenter != name)
        goOffAir(_center.person(_presenter));
    _presenter = name;
    goOnAir(person, "presenter");
    _center.broadcast("setPresentationChairman", person.status());
}

/// Clients hear of it ahead of the change. "WHO presents" comes later.
void Stage::getReadyToPresent(const QString& name)
{
    host(name);
    const auto& person = _center.person(name);
    // Publishes already, though the person is neither presenter nor on the air yet. present()
    // finds this camera running and keeps it.
    startCamera(person);
    constexpr bool isForced = false;
    _center.broadcast("noticeCompleteReadyChangePresenterVideoSource", Value::list({person.status(), isForced}));
}

void Stage::presentWithEncoder(const QString& name)
{
    host(name);
    // One stream for each bitrate in startEncoder(). goOnAir() only looks whether there are any.
    presentAnew(name).encoderStreams = 3;
    present(name);
}

void Stage::presentWithConverter(const QString& name)
{
    host(name);
    presentAnew(name).isConverted = true;
    present(name);
}

/// Who presents already changes the source.
Person& Stage::presentAnew(const QString& name)
{
    auto& person = _center.person(name);
    // Without this, present() would see that the presenter is on the air already and return before
    // the new source starts.
    if (person.isOnAir && name == _presenter)
        goOffAir(person);
    return person;
}

void Stage::stopPresenting(const QString& name)
{
    if (name != _presenter)
        return;
    // _presenter keeps the name: clients that ask still get this person, and modes still count for
    // the room. Only leaving() or another presenter changes it.
    goOffAir(_center.person(name));
    _center.broadcast("onEndPublishPresenter");
}

/// Likewise for "WHO speaks".
void Stage::getReadyToSpeak(const QString& name)
{
    join(name);
    const auto& person = _center.person(name);
    startCamera(person);
    // Tells speak() that this person has been announced, so that the camera and the news don't
    // come twice.
    _nextSpeaker = name;
    _center.broadcast("readySpeaker", person.status());
}

void Stage::speak(const QString& name)
{
    if (name == _speaker)
        return;
    // When Ben speaks after Anna without getting ready, clients hear readySpeaker for Ben,
    // removeSpeaker for Anna, then addUser for Ben.
    if (name != _nextSpeaker)
        getReadyToSpeak(name);
    _nextSpeaker.clear();
    // Has to come before the new name is stored, since it takes whoever is in _speaker off the
    // air.
    stopSpeaking();
    _speaker = name;
    auto& person = _center.person(name);
    goOnAir(person, "speaker");
    _center.broadcast("addUser", person.status());
}

void Stage::stopSpeaking()
{
    if (_speaker.isEmpty())
        return;
    // Empties _speaker first, so a second call finds nobody and sends no news.
    auto& person = _center.person(std::exchange(_speaker, {}));
    goOffAir(person);
    _center.broadcast("removeSpeaker", person.publishId);
}

void Stage::change(Person& person, const Mode& mode, bool isOn)
{
    person.*mode.isOn = isOn;
    // When the presenter Anna mutes, all get updateAudioOffModeOfPresenter with her publish id and
    // true, and the room's "silence of the presenter" becomes true. Anyone else's mode leaves the
    // room status as it is.
    if (person.name == _presenter) {
        _center.broadcast(mode.newsOfPresenter, Value::list({person.publishId, isOn}));
        return _status.set(mode.roomStatus, isOn);
    }
    const auto news = Value::record({{"pid", person.publishId}, {"mode", isOn}});
    _center.broadcast(mode.news, news, person.name);
}

/// From the next time on that they present or speak.
void Stage::removeMicrophone(const QString& name)
{
    // Brings the person in if need be, so a script can say this before they do anything else.
    join(name);
    _center.person(name).hasMicrophone = false;
}

/// Likewise. Who has neither is on the air all the same, and sends nothing.
void Stage::removeCamera(const QString& name)
{
    join(name);
    _center.person(name).hasCamera = false;
}

void Stage::entered(const Person& person)
{
    // The time since the seminar began, in milliseconds.
    _center.call(person, "setMeetingTime", Schedule::instance().now() - _beganMs);
    if (person.isHost)
        return _center.callHosts("addHost", person.status());
    // The first list holds rows of those who came, the second user ids of those who left;
    // leaving() fills the other one.
    _center.callHosts("updateAudiences", Value::list({Value::list({rowOf(person)}), Value::list()}));
}

void Stage::leaving(Person& person)
{
    // Both roles are checked, as one person can have both, and given up while the person can still
    // be looked up.
    if (person.name == _speaker)
        stopSpeaking();
    if (person.name == _presenter) {
        stopPresenting(person.name);
        // Only now, because stopPresenting() ignores anyone who isn't the presenter. If the name
        // stayed, the next present() would look for somebody who is gone.
        _presenter.clear();
    }
    if (!person.isHost)
        return _center.callHosts("updateAudiences", Value::list({Value::list(), Value::list({person.userId})}));
    _center.callHosts("removeHost", person.publishId);
    // Hosts get both messages, the rest of the room only this one.
    _center.broadcast("removeUser", person.publishId);
}

void Stage::goOnAir(Person& person, const QString& place)
{
    person.isOnAir = true;
    // An encoder publishes under stream names of its own, so the person's stream needs neither
    // copies nor a camera.
    if (person.encoderStreams > 0)
        return startEncoder(person);
    auto& center = _server.application("center");
    auto& cdn = _server.application("cdn");
    std::vector copies = {&cdn.stream(place)};
    // A converted presenter is also copied to a second stream in the center and to
    // "presenterConverted" on the CDN.
    if (person.isConverted)
        copies.insert(copies.end(), {&center.stream(person.convertedStream()), &cdn.stream(place + u"Converted"_s)});
    // Copies are set ahead of the camera; for one that is running since "gets ready", this is the
    // moment it reaches the CDN.
    center.stream(person.publishId).setCopies(copies);
    startCamera(person);
}

void Stage::startCamera(const Person& person)
{
    // Who comes back before the timer ends gets the old camera again, without a break in the
    // stream. If there is none, the empty node inserts nothing.
    _cameras.insert(_formerCameras.extract(person.name));
    // Real clients publish for themselves. For the others, a camera that runs already is kept, as
    // a second one would publish to the same stream.
    if (!person.client && !_cameras.contains(person.name))
        _cameras[person.name].emplace_back(
            TestMovie{.videoCodec = pictureOf(person), .audioCodec = soundOf(person), .title = person.name},
            _server.application("center").stream(person.publishId));
}

/// One picture in three bitrates, which can be told apart by size and title. On the CDN they have other names.
void Stage::startEncoder(const Person& person)
{
    // The encoder replaces what the person sent before. After a change of source, that may be a
    // single camera or an earlier encoder on the same stream names.
    _formerCameras.erase(person.name);
    const struct {
        int width, height, kbitPerSecond;
        const char* nameOnCdn;
    } bitrates[] = {
        {320, 240, 200, "presenterLow"},
        {480, 360, 500, "presenterMiddle"},
        {640, 480, 1000, "presenterHigh"},
    };
    int number = 0;
    for (const auto& [width, height, kbitPerSecond, nameOnCdn] : bitrates) {
        // The order of the table gives the names: encoder1 goes to presenterLow, encoder2 to
        // presenterMiddle, encoder3 to presenterHigh.
        const auto name = u"encoder"_s + QString::number(++number);
        auto& stream = _server.application("center").stream(name);
        stream.setCopies({&_server.application("cdn").stream(nameOnCdn)});
        // All bitrates lie under the one name, so goOffAir() moves them together.
        _cameras[person.name].emplace_back(
            TestMovie{.width = width,
                      .height = height,
                      .framesPerSecond = 15,
                      .videoCodec = pictureOf(person),
                      .audioCodec = soundOf(person),
                      .kbitPerSecond = kbitPerSecond,
                      .title = u"%1 %2 kbit per second"_s.arg(person.name).arg(kbitPerSecond)},
            stream);
    }
}

/// The camera runs on a while: the audience sees everything later.
void Stage::goOffAir(Person& person)
{
    person.isOnAir = false;
    // The CDN gets nothing more at once, while the person's own stream in the center runs on.
    _server.application("center").stream(person.publishId).setCopies({});
    _formerCameras.insert(_cameras.extract(person.name));
    // One timer serves all former cameras: a further change within its time starts it anew and so
    // keeps the earlier ones longer, too.
    _endOfChange->restart();
}

/// Those whose names contain the word.
Value Stage::audience(const QString& word) const
{
    auto rows = Value::list();
    for (const auto& [name, person] : _center.people()) {
        // Upper and lower case count as different here.
        if (!person.isHost && name.contains(word))
            rows.append(rowOf(person));
    }
    return rows;
}

Value Stage::statusOf(const QString& name) const
{
    // Uses find(), since there may be nobody in the role; clients then get null.
    const auto* person = _center.find(name);
    return person ? person->status() : Value(nullptr);
}

}  // namespace aulivo::service
