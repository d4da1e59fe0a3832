#include "host/Host.h"

#include "business/sharing/LiveSkiro3ControlModel.h"
#include "business/sharing/LiveSkiro3ControlModelErrorEvent.h"
#include "business/sharing/Skiro3ApplicationStatusChangeEvent.h"
#include "business/sharing/Skiro3ControlProxyErrorEvent.h"
#include "business/sharing/Skiro3ControlStatusManagerEvent.h"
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

}  // namespace

Host::Host(QString gateway, Report report) : _member(std::move(gateway)), _report(std::move(report))
{
    teachEncoders();
    teachSharing();
    teachMovies();
}

bool Host::joins(const QString& name)
{
    _member.login(Value::record({{"isAudience", "0"}, {"fmleOption", "1"}, {"sharingOption", "1"}}));
    _member.join(name, ConnectionType::MODE_PRESENTER_ON_CENTER);
    if (!waitFor([this] { return _member.isInRoom(); }))
        return false;
    hearEncoders();
    hearSharing();
    hearMovies();
    return true;
}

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
    _script->teach("call ENCODER NAME", [](const auto& words) { encoders()->setFmleScreenName(words[0], words[1]); });
}

void Host::hearEncoders()
{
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
    _script->teach("share a desktop", [](const auto&) {
        sharing()->showCaptureFrame(
            {.bitrateKbps = 800, .framerateFps = 5, .width = 1024, .height = 768, .maxWidth = 1920, .maxHeight = 1080});
    });
    _script->teach("stop sharing", [](const auto&) { sharing()->stop(); });
}

void Host::hearSharing()
{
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
    movies()->addEventListener(
        LiveMovieAudienceFinishEvent::NOTICE_FINISH_PLAYING_MOVIE,
        {_ears.get(), [this](const LiveMovieAudienceFinishEvent& event) {
             _report(u"%1 of %2 have seen it"_s.arg(event.finishAudienceCount).arg(event.totalAudienceCount));
         }});
    using Result = LiveMovieServerRequestResultEvent;
    reportTypes(*movies(), {Result::PLAY_SUCCESS, Result::PLAY_ERROR_INVALID_HASH, Result::PLAY_ERROR_ALREADY_PLAYED,
                            Result::PLAY_ERROR_INVALID_DURATION, Result::PLAY_ERROR_EXISTS_SPEAKER,
                            Result::PLAY_ERROR_DURING_SHARING, Result::PLAY_ERROR_NOT_PUBLISHING, Result::PAUSE_SUCCESS,
                            Result::PAUSE_ERROR_NOT_PLAYING, Result::STOP_SUCCESS, Result::STOP_ERROR_ALREADY_STOPPED});
}

}  // namespace aulivo::testing
