/*
 * Builds the two values that the tool gets with a frame: how to crop and encode the picture, and
 * the arguments for its own connection to the center server. Both hold the same stream name, which
 * streamNameIn() later reads back as the key of the sharing.
 */
#include "business/sharing/Skiro3ConnectingParameterFactory.h"

#include "foundation/users/MyUserData.h"
#include "net/LiveServerConnectionManager.h"
#include "runtime/object/Error.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

std::vector<Value> Skiro3ConnectingParameterFactory::create(const CaptureFrame& frame)
{
    const auto center = LiveServerConnectionManager::center();
    if (!center->isConnected())
        throw Error(u"There is no center server to share a desktop with."_s);
    constexpr double overheadKbps = 27.5;
    // The encoder gets what is left of the frame's bit rate: 300 kbps leave 272.5 for the picture.
    const double pictureKbps = frame.bitrateKbps - overheadKbps;
    // The time in milliseconds tells the streams apart: at 1500 the name is "Sharing_1500".
    const QString streamName = u"Sharing_"_s + QString::number(static_cast<qint64>(Schedule::instance().epochMs()));

    // The distance of forced key frames grows with the frame rate: 5 frames a second give 25.
    const Value publishSettings = Value::record({
        {u"serverUrl"_s, center->connectionProxy()->uri()},
        {u"streamName"_s, streamName},
        {u"framerate"_s, frame.framerateFps},
        {u"targetBitRate"_s, pictureKbps},
        {u"allowDropFrame"_s, false},
        {u"keyFrameDataTarget"_s, pictureKbps},
        {u"quantizerMax"_s, 10},
        {u"bestAllowedQ"_s, 4},
        {u"forceKeyFrameEvery"_s, frame.framerateFps * 5},
        {u"minimumDistanceToKeyFrame"_s, 1},
        {u"autoKeyFrameThreshold"_s, 100},
        {u"underShootPct"_s, 95},
        {u"hookUpdateWindow"_s, false},
    });
    const Value settings = Value::record({
        {u"publishSettings"_s, publishSettings},
        {u"cropSize"_s, Value::record({{u"w"_s, frame.width}, {u"h"_s, frame.height}})},
        {u"maximumCropSize"_s, Value::record({{u"w"_s, frame.maxWidth}, {u"h"_s, frame.maxHeight}})},
        {u"videoSize"_s, nullptr},
    });
    // This list goes by position, so its order matters. The bit rate here is the whole one,
    // overhead included.
    const Value connectArguments = Value::list(
        {ConnectionType::MODE_SHARING, MyUserData::getInstance()->uid, streamName, frame.useWithVideo, true,
         frame.width, frame.height, frame.maxWidth, frame.maxHeight, frame.bitrateKbps, frame.framerateFps});
    return {settings, connectArguments};
}

QString Skiro3ConnectingParameterFactory::streamNameIn(const std::vector<Value>& parameters)
{
    // The path must match the records that create() builds.
    return parameters.empty() ? QString() : parameters[0]["publishSettings"]["streamName"].toText();
}

}  // namespace aulivo
