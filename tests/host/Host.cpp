/*
 * Turns the sentences of a script into calls on the client's models, and the events of those
 * models into lines of a report. Each subject has a pair of methods: one teaches the sentences,
 * the other listens for what comes of them. The sentences are taught when the host is made, but
 * the listeners are added only after joins has brought it into the room, so nothing is reported
 * before that. Most calls return nothing of use here; their outcome arrives later as an event,
 * without a link to the sentence that caused it.
 */
#include "host/Host.h"

#include "business/files/FileCabinetDeleteEvent.h"
#include "business/files/FileCabinetUploadEvent.h"
#include "business/files/LiveFileCabinetModel.h"
#include "business/sharing/LiveSkiro3ControlModel.h"
#include "business/sharing/LiveSkiro3ControlModelErrorEvent.h"
#include "business/sharing/Skiro3ApplicationStatusChangeEvent.h"
#include "business/sharing/Skiro3ControlProxyErrorEvent.h"
#include "business/sharing/Skiro3ControlStatusManagerEvent.h"
#include "business/speaking/LiveAudienceRemarkRequestListModel.h"
#include "business/speaking/LiveAudienceRemarkRequestListModelEvent.h"
#include "business/users/LiveAudienceControlModel.h"
#include "business/users/LiveAudienceListDataManager.h"
#include "business/users/LiveAudienceSearchResultEvent.h"
#include "business/users/LiveReadyChangePresenterVideoSourceEvent.h"
#include "business/users/LiveRejectRequestPresenterEvent.h"
#include "business/users/LiveUserControlModel.h"
#include "business/users/LiveVideoResourceRequestResultEvent.h"
#include "business/video/FMLECompletePublishEvent.h"
#include "business/video/FMLEControlModelEvent.h"
#include "business/video/FMLEProxyErrorEvent.h"
#include "business/video/FMLESetScreenNameResultEvent.h"
#include "business/video/LiveFMLEControlModel.h"
#include "business/video/LiveMovieAudienceFinishEvent.h"
#include "business/video/LiveMovieControlModel.h"
#include "business/video/LiveMovieServerRequestResultEvent.h"
#include "support/waitFor.h"

namespace aulivo::testing {
namespace {

// This and the next two ask for the model anew at each use, so the sentences hold no pointer to
// one that was there when they were taught.
std::shared_ptr<LiveFMLEControlModel> encoders()
{
    return LiveFMLEControlModel::getInstance();
}

std::shared_ptr<LiveSkiro3ControlModel> sharing()
{
    return LiveSkiro3ControlModel::getInstance();
}

std::shared_ptr<LiveMovieControlModel> movies()
{
    return LiveMovieControlModel::getInstance();
}

// Gives "Anna, Maria" for two members, and an empty text for none.
QString namesOf(const std::vector<AudienceMember>& members)
{
    QStringList names;
    for (const AudienceMember& member : members)
        names.append(member.uid);
    return names.join(u", "_s);
}

}  // namespace

// Needs no connection yet: the sentences only store what to do, and the models are fetched when
// one is played.
Host::Host(QString gateway, Report report) : _member(std::move(gateway)), _report(std::move(report))
{
    teachEncoders();
    teachSharing();
    teachMovies();
    teachAudience();
    teachHosts();
    teachFiles();
}

// Enters as a host and not as audience, with the options for encoders and sharing switched on. If
// the room isn't reached in time, it returns false and no listener is added, so a script played
// after that would report no events.
bool Host::joins(const QString& name)
{
    _member.login(Value::record({{"isAudience", "0"}, {"fmleOption", "1"}, {"sharingOption", "1"}}));
    _member.join(name, ConnectionType::MODE_PRESENTER_ON_CENTER);
    if (!waitFor([this] { return _member.isInRoom(); }))
        return false;
    hearEncoders();
    hearSharing();
    hearMovies();
    hearAudience();
    hearHosts();
    hearFiles();
    return true;
}

// For events where the type says enough. Those that carry numbers, names or a status have
// listeners of their own, which put the contents into the line.
void Host::reportTypes(EventSource& source, const QStringList& types)
{
    source.addEventListener(types, {_ears.get(), [this](const Event& event) { _report(event.type()); }});
}

// External encoders

void Host::teachEncoders()
{
    _script->teach("list the encoders", [](const auto&) { encoders()->requestFMLEStats(); });
    _script->teach("publish ENCODER", [](const auto& words) { encoders()->publish(words[0]); });
    _script->teach("unpublish ENCODER", [](const auto& words) { encoders()->unpublish(words[0]); });
    // The words come in the order of the capitals in the sentence: the encoder is the first, its
    // new name the second.
    _script->teach("call ENCODER NAME", [](const auto& words) { encoders()->setFmleScreenName(words[0], words[1]); });
}

void Host::hearEncoders()
{
    // Writes one line for each encoder, such as "studio: 2 streams, on the air"; the last part is
    // missing when it isn't active. An empty list reports nothing.
    const auto list = [this](const FMLEControlModelEvent& event) {
        for (const auto& encoder : event.fmleProfiles())
            _report(u"%1: %2 streams%3"_s.arg(encoder->fmleId)
                        .arg(encoder->streamLength)
                        .arg(encoder->activation ? u", on the air"_s : QString()));
    };
    encoders()->addEventListener(FMLEControlModelEvent::DID_ACCEPT_FMLE_STATS, {_ears.get(), list});
    using Named = FMLESetScreenNameResultEvent;
    using Failed = FMLEProxyErrorEvent;
    reportTypes(
        *encoders(),
        {FMLECompletePublishEvent::DID_COMPLETE_PUBLISH_FMLE, Named::DID_SUCCESS_SET_FMLE_SCREEN_NAME,
         Named::DID_FAIL_SET_FMLE_SCREEN_NAME, Failed::DID_FAILED_CONNECTION_TO_FMLE_MANAGER,
         Failed::DID_NOT_FOUND_CONNECTION_FROM_SPECIFIED_FMLE, Failed::DID_ERROR_ALREADY_PUBLISHING_FROM_SPECIFIED_FMLE,
         Failed::DID_FAILED_CONNECTION_FROM_SPECIFIED_FMLE, Failed::DID_FAILED_UNPUBLISH_SPECIFIED_FMLE,
         Failed::DID_ERROR_PUBLISHING_FROM_SPECIFIED_FMLE});
}

// The shared desktop

void Host::teachSharing()
{
    // Asks for a picture of 1024 by 768 within at most 1920 by 1080, at 5 frames a second. The
    // values are fixed, as the sentence has no words for them.
    _script->teach("share a desktop", [](const auto&) {
        sharing()->showCaptureFrame(
            {.bitrateKbps = 800, .framerateFps = 5, .width = 1024, .height = 768, .maxWidth = 1920, .maxHeight = 1080});
    });
    _script->teach("stop sharing", [](const auto&) { sharing()->stop(); });
}

void Host::hearSharing()
{
    // Reports the new status itself, because the type of this event is the same for each change.
    sharing()->addEventListener(
        Skiro3ApplicationStatusChangeEvent::DID_CHANGE,
        {_ears.get(), [this](const Skiro3ApplicationStatusChangeEvent& event) { _report(event.status()); }});
    using Tool = Skiro3ControlStatusManagerEvent;
    using Failed = Skiro3ControlProxyErrorEvent;
    reportTypes(*sharing(), {Tool::DID_SUCCESS_KEEP_ALIVE, Tool::DID_FAIL_KEEP_ALIVE,
                             Failed::DID_ERROR_CONNECT_TO_SHARING, Failed::DID_ERROR_ALREADY_CONNECTED_BY_OTHER_CLIENT,
                             LiveSkiro3ControlModelErrorEvent::DID_CALLING_WHILE_DISCONNECTING_FROM_SKIRO3});
}

// The movie

void Host::teachMovies()
{
    // The sentences speak of seconds and the model is given milliseconds: "play intro of 90 s"
    // passes 90000. Fractions are kept, so 1.5 becomes 1500.
    constexpr double ms = 1000;
    constexpr bool withPresenter = true;
    _script->teach("play MOVIE of SECONDS s", [=](const auto& words) {
        movies()->playMovie(words[0], words[1].toDouble() * ms, withPresenter, 0);
    });
    _script->teach("pause the movie at SECONDS s",
                   [=](const auto& words) { movies()->pauseMovie(words[0].toDouble() * ms); });
    _script->teach("stop the movie", [](const auto&) { movies()->stopMovie(); });
    _script->teach("count who has seen the movie", [](const auto&) { movies()->requestFinishPlayingMovieStatus(); });
}

void Host::hearMovies()
{
    // The two counts are in the event, so it gets a line of its own, such as "3 of 5 have seen
    // it".
    movies()->addEventListener(
        LiveMovieAudienceFinishEvent::NOTICE_FINISH_PLAYING_MOVIE,
        {_ears.get(), [this](const LiveMovieAudienceFinishEvent& event) {
             _report(u"%1 of %2 have seen it"_s.arg(event.finishAudienceCount).arg(event.totalAudienceCount));
         }});
    using Result = LiveMovieServerRequestResultEvent;
    // A refusal to play, pause or stop comes back as an event too, and its type names the reason.
    reportTypes(*movies(), {Result::PLAY_SUCCESS, Result::PLAY_ERROR_INVALID_HASH, Result::PLAY_ERROR_ALREADY_PLAYED,
                            Result::PLAY_ERROR_INVALID_DURATION, Result::PLAY_ERROR_EXISTS_SPEAKER,
                            Result::PLAY_ERROR_DURING_SHARING, Result::PLAY_ERROR_NOT_PUBLISHING, Result::PAUSE_SUCCESS,
                            Result::PAUSE_ERROR_NOT_PLAYING, Result::STOP_SUCCESS, Result::STOP_ERROR_ALREADY_STOPPED});
}

// The audience

void Host::teachAudience()
{
    // Scripts name people by uid, while the order carries a pid. If Maria is in the list with pid
    // 17, "have Maria speak" orders for 17. A word that matches no uid, or any word while there is
    // no list yet, is passed on unchanged, so a pid can be written directly.
    const auto order = [](const service::Script::Words& words, bool mode) {
        const auto list = LiveAudienceListDataManager::getInstance()->list().value_or(std::vector<AudienceMember>());
        const auto member = std::ranges::find(list, words[0], &AudienceMember::uid);
        return LiveChangeUserStatusOrderData(member == list.end() ? words[0] : member->pid, mode);
    };
    const auto audience = [] { return LiveAudienceControlModel::getInstance(); };
    _script->teach("list the audience", [=](const auto&) { audience()->requestSearchAudienceByScreenName(); });
    _script->teach("find WHO", [=](const auto& words) { audience()->requestSearchAudienceByScreenName(words[0], 10); });
    _script->teach("have WHO speak", [=](const auto& words) { audience()->orderAudienceRemark(order(words, true)); });
    // Names nobody, unlike the sentence that begins a speech.
    _script->teach("end the speech", [=](const auto&) { audience()->orderEndAudienceRemark(); });
    _script->teach("ban WHO from the chat",
                   [=](const auto& words) { audience()->orderChangeProhibitChat(order(words, true)); });
}

void Host::hearAudience()
{
    using List = LiveAudienceListDataManagerEvent;
    // Both events carry the list, so the same listener writes it again in full after each update.
    LiveAudienceListDataManager::getInstance()->addEventListener(
        {List::DID_ACCEPT_AUDIENCE_LIST, List::DID_UPDATE_AUDIENCE_LIST},
        {_ears.get(), [this](const List& event) { _report(u"audience: "_s + namesOf(event.list())); }});
    LiveAudienceControlModel::getInstance()->addEventListener(
        LiveAudienceSearchResultEvent::DID_ACCEPT, {_ears.get(), [this](const LiveAudienceSearchResultEvent& event) {
                                                        _report(u"found: "_s + namesOf(event.found()));
                                                    }});
    using Queue = LiveAudienceRemarkRequestListModelEvent;
    // The id is added to the type, as several people may be asking to speak at once.
    LiveAudienceRemarkRequestListModel::getInstance()->addEventListener(
        {Queue::ACCEPT_SOMEONE_REQUESTS_TO_BE_SPEAKER, Queue::REMOVE_REQUESTING_REMARK},
        {_ears.get(), [this](const Queue& event) { _report(event.type() + u' ' + event.audienceID()); }});
}

// Other hosts

void Host::teachHosts()
{
    const auto users = [] { return LiveUserControlModel::getInstance(); };
    _script->teach("list who can present", [=](const auto&) { users()->requestVideoSources(); });
    // Takes a pid and looks nothing up, unlike the sentences for the audience. The pid to use is
    // the one in brackets in the "can present" lines.
    _script->teach("make PID the presenter", [=](const auto& words) {
        // Only the pid is filled in; the rest of the order keeps its defaults.
        const auto order = make<LiveChangePresenterVideoSourceOrderData>();
        order->pid = words[0];
        users()->orderChangePresenterVideoSource(*order);
    });
    _script->teach("refuse to let others present", [=](const auto&) { users()->rejectRequestToBePresenter(); });
    _script->teach("throw PID out", [=](const auto& words) { users()->orderCoercionExit(words[0]); });
    _script->teach("leave", [=](const auto&) { users()->orderExit(); });
}

void Host::hearHosts()
{
    const auto users = LiveUserControlModel::getInstance();
    // Reports each source with uid and pid, for example "can present: Carl (12)". Both texts are
    // put in by one call of arg, so a "%2" within a name isn't taken for a place to fill.
    users->addEventListener(LiveVideoResourceRequestResultEvent::DID_ACCEPT,
                            {_ears.get(), [this](const LiveVideoResourceRequestResultEvent& event) {
                                 for (const auto& source : event.sources()->data)
                                     _report(u"can present: %1 (%2)"_s.arg(source.uid, source.pid));
                             }});
    using Ready = LiveReadyChangePresenterVideoSourceEvent;
    using Rejected = LiveRejectRequestPresenterEvent;
    reportTypes(*users, {Ready::START, Ready::COMPLETE, Ready::ERROR, Rejected::DID_NOTICE_REJECT_REQUEST_PRESENTER,
                         Rejected::DID_SUCCESS_REJECT_REQUEST_PRESENTER});
}

// Files

void Host::teachFiles()
{
    const auto cabinet = [] { return LiveFileCabinetModel::getInstance(); };
    // The model checks the file at once and returns the result, so a refusal is reported here with
    // its number. How an accepted upload ends is heard later in hearFiles.
    _script->teach("upload PATH", [=, this](const auto& words) {
        const int check = cabinet()->uploadFile(make<LocalFile>(words[0]));
        if (check != LiveFileCabinetModel::VALID_FILE)
            _report(u"refused: "_s + QString::number(check));
    });
    // The index is a number in the model's list, not a name. A word that is no number counts as 0.
    _script->teach("delete file INDEX", [=](const auto& words) { cabinet()->deleteFiles({words[0].toInt()}); });
}

void Host::hearFiles()
{
    const auto cabinet = LiveFileCabinetModel::getInstance();
    // Reports the whole list by name, in the order of the event. With no files the line is just
    // "files: ".
    cabinet->addEventListener(FileCabinetListEvent::DID_UPDATE_FILE_CABINET_LIST,
                              {_ears.get(), [this](const FileCabinetListEvent& event) {
                                   QStringList names;
                                   for (const auto& file : event.fileList())
                                       names.append(file.name);
                                   _report(u"files: "_s + names.join(u", "_s));
                               }});
    using Sent = FileCabinetUploadEvent;
    using Deleted = FileCabinetDeleteEvent;
    // Uploads and deletions end in one of these types, which don't say which file was meant.
    reportTypes(*cabinet, {Sent::SUCCESS, Sent::IO_ERROR, Sent::SECURITY_ERROR, Sent::HTTP_ERROR,
                           Sent::FILE_INVALID_ERROR, Deleted::ERROR, Deleted::ERROR_DELETING, Deleted::END});
}

}  // namespace aulivo::testing
