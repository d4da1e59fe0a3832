/*
 * Joins key=value pairs with "&", from the codec, the user's id and what the chosen camera and
 * microphone report at the moment of the call. Without a camera its six keys are left out rather
 * than sent empty, and so are the two of the microphone.
 */
#include "foundation/video/publishQuery.h"

#include "foundation/users/MyUserData.h"
#include "media/LocalCamera.h"
#include "media/LocalMicrophone.h"
#include "runtime/encoding/PercentEncoding.h"

namespace aulivo {

QString publishQuery(const QString& videoCodec, double kbitPerSecond, double framesPerSecond, bool withMicrophone)
{
    QString query = u"videoCodec="_s + videoCodec;
    // Escapes nothing itself: text that may hold "&" or "=" has to be encoded before it comes
    // here, as the device names are.
    const auto add = [&](const char* key, const Value& value) {
        query += u'&' + QString::fromLatin1(key) + u'=' + value.toText();
    };
    add("publishId", MyUserData::getInstance()->pid);
    const auto selection = LocalCamera::getInstance();
    if (const auto camera = selection->camera()) {
        add("bitrate", kbitPerSecond);
        add("quality", camera->quality());
        add("fps", framesPerSecond);
        add("captureSize", selection->captureSize());
        add("cameraName", percent::encodeStreamName(camera->name()));
        add("aspectRatio", selection->aspect);
    }
    if (const auto microphone = LocalMicrophone::getInstance()->microphone(); microphone && withMicrophone) {
        add("samplingrate", microphone->settings.rate);
        add("micName", percent::encodeStreamName(microphone->name()));
    }
    return query;
}

}  // namespace aulivo
