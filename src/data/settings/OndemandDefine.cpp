/*
 * Builds the record for a recording and feeds what derives from its file lists: the recorded-data
 * configuration, the speed playback model and the resolution list. nDidInitialize goes out after
 * all of these calls, so listeners find them done.
 */
#include "data/settings/OndemandDefine.h"

#include <cmath>

#include "core/NotificationCenter.h"
#include "core/Utils.h"
#include "data/recording/OndemandRecDataConfiguration.h"
#include "data/recording/SpeedPlaybackModel.h"

namespace aulivo {

const InternedName OndemandDefine::nDidInitialize =
    Utils::intern(QStringLiteral("quazel.tolvo4.foundation.OndemandDefine.nDidInitialize"));

void OndemandDefine::createWithObject(const Value& data)
{
    replace(data);
    NotificationCenter::getDefaultCenter()->postNotificationByNameObject(nDidInitialize, {});
}

QString OndemandDefine::centerInstanceName() const
{
    const QString named = settings::toText(getData()["centerInstanceName"]);
    return named.isEmpty() ? roomKey() : named;
}

// An empty text means 0, while a value that converts to NaN or 0 becomes 1, so a setting that was
// sent does not read as adaptive; 360 stays 360.
double OndemandDefine::fixedResolution() const
{
    const Value value = getData()["fixedResolution"];
    if (settings::toText(value).isEmpty())
        return 0;
    const double resolution = settings::toNumber(value);
    return std::isnan(resolution) || resolution == 0 ? 1 : resolution;
}

bool OndemandDefine::hasbannerImageURL() const
{
    return !bannerImageURL().isNothing();
}

// Needs centerServerProtocol and centerServerPort to be set first; on a new record both are empty
// and the result is "://host:/application".
QString OndemandDefine::centerServerUrl() const
{
    return serverUrl(centerServerProtocol, centerServerAddress(), centerServerPort, centerApplicationName());
}

QString OndemandDefine::whiteboardServerUrl() const
{
    return serverUrl(whiteboardServerProtocol, whiteBoardServerAddress(), whiteboardServerPort,
                     whiteboardApplicationName());
}

QString OndemandDefine::streamServerUrl() const
{
    return serverUrl(streamServerProtocol, streamFmsAddress(), streamServerPort, streamApplicationName());
}

void OndemandDefine::setData(const Value& data)
{
    SeminarDefine::setData(data);
    const Value flvPath = data["flvPath"];
    OndemandRecDataConfiguration::create(flvPath, data["fsoPath"]);
    SpeedPlaybackModel::getInstance()->setData(data["speedPlaybackFlvPath"], flvPath);
    // Must follow the model's setData(), since it works on the speed list read back from the
    // model.
    OndemandRecDataConfiguration::makeAbrResolutionArray(SpeedPlaybackModel::getInstance()->getAllSpeedPlaybackDatas());
}

}  // namespace aulivo
