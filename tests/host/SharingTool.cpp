#include "host/SharingTool.h"

#include "business/sharing/Skiro3ControlProxy.h"
#include "business/sharing/Skiro3Status.h"

namespace aulivo::testing {
namespace {

const QString& client = Skiro3ControlProxy::OWN_CONNECTION;

/// As ffmpeg wants what goes behind the connect record.
QString forFfmpeg(const Value& arguments)
{
    QStringList all;
    for (const Value& argument : arguments.items()) {
        if (argument.isBoolean())
            all.append(argument.truth() ? "B:1" : "B:0");
        else
            all.append((argument.isNumber() ? u"N:"_s : u"S:"_s) + argument.toText().replace(u' ', u'_'));
    }
    return all.join(u' ');
}

}  // namespace

void SharingTool::initialize()
{
    _client = make<LocalConnectionProxy>(Skiro3ControlProxy::TOOL_CONNECTION);
    _client->setLocalConnectionMethod("showCaptureFrame2", {this, &SharingTool::showCaptureFrame});
    _client->setLocalConnectionMethod("stopSharing", {this, &SharingTool::stopSharing});
    _ping->addEventListener(Timer::timer, {this, [this] { _client->send(client, "ping"); }});
    _ping->start();
}

void SharingTool::tell(const QString& status)
{
    _client->send(client, "sharingStatus", {status, "", "", ""});
}

Value SharingTool::showCaptureFrame(const std::vector<Value>& arguments)
{
    tell(Skiro3Status::START_ACCEPT);
    publish(arguments.at(0)["publishSettings"], arguments.at(1));
    return true;
}

void SharingTool::publish(const Value& settings, const Value& connectArguments)
{
    constexpr int widthAt = 5;
    const service::TestMovie picture{.width = connectArguments[widthAt].toInt32(),
                                     .height = connectArguments[widthAt + 1].toInt32(),
                                     .framesPerSecond = settings["framerate"].toInt32(),
                                     .audioCodec = {},
                                     .options = {"-rtmp_conn", forFfmpeg(connectArguments)},
                                     .title = "Shared desktop"};
    const QString address = settings["serverUrl"].toText() + u'/' + settings["streamName"].toText();
    _desktop = std::make_unique<service::Camera>(picture, address);
    constexpr double timeToConnect = 1000;
    Schedule::instance().after(timeToConnect, Callback<void()>(this, [this] {
                                   if (_desktop)
                                       tell(Skiro3Status::STARTED);
                               }));
}

Value SharingTool::stopSharing(const std::vector<Value>& /*arguments*/)
{
    tell(Skiro3Status::STOPPING);
    _desktop.reset();
    tell(Skiro3Status::TERMINATED);
    return {};
}

}  // namespace aulivo::testing
