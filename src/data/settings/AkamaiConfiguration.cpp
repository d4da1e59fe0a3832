/*
 * Keeps one process-wide record of stream settings, refilled by create() and read through static
 * getters that look up their key at each call. create() empties the record, announces the change,
 * takes over the known keys and announces it again. Listeners to the first notification therefore
 * already see empty values, and those to the second see the new ones.
 */
#include "data/settings/AkamaiConfiguration.h"

#include <QSet>

#include "core/DebugTrace.h"
#include "core/NotificationCenter.h"
#include "data/SeminarSDKNotificationNames.h"
#include "data/wire.h"
#include "runtime/object/Singletons.h"

namespace aulivo {

void AkamaiConfiguration::create(const Value& data)
{
    static const QSet<QString> textKeys = {
        "akamaiCpCode",          "akamaiPublishPassword",   "chairmanHostServer",   "chairmanStreamName",
        "speakerStreamName",     "sharingStreamName",       "subscribeStreamPort",  "subscribeStreamProtocol",
        "highBitrateStreamName", "middleBitrateStreamName", "lowBitrateStreamName",
    };

    const auto self = instance();
    self->_texts = Value::record();
    self->_transcoderStreamNames.clear();
    const auto center = NotificationCenter::getDefaultCenter();
    center->postNotificationByNameObject(SeminarSDKNotificationNames::nAkamaiConfigurationWillSet, self);
    for (const auto& [key, value] : data.entries()) {
        // A transcoderStreamName that is not a list fails here, is not among the text keys either,
        // and ends in the log branch.
        if (key == u"transcoderStreamName" && value.isList()) {
            self->_transcoderStreamNames = wire::texts(value);
        } else if (textKeys.contains(key)) {
            self->_texts.set(key, wire::text(value));
        } else {
            // Only the key goes to the log; under a misspelt key the value could be the password.
            DebugTrace::sendLog(u"[AkamaiConfiguration] "_s + key + u" is a invalid config value."_s);
        }
    }
    center->postNotificationByNameObject(SeminarSDKNotificationNames::nAkamaiConfigurationDidSet, self);
}

QStringList AkamaiConfiguration::transcoderStreamNames()
{
    return instance()->_transcoderStreamNames;
}

QStringList AkamaiConfiguration::multiBitrateStreamNames()
{
    QStringList names = {lowBitrateStreamName(), middleBitrateStreamName(), highBitrateStreamName()};
    // Qt compares null and empty strings as equal, so names that were sent empty go as well.
    names.removeAll(QString());
    return names;
}

std::shared_ptr<AkamaiConfiguration> AkamaiConfiguration::instance()
{
    return Singletons::get<AkamaiConfiguration>([] { return make<AkamaiConfiguration>(); });
}

QString AkamaiConfiguration::text(const char* key)
{
    const Value value = instance()->_texts[key];
    return value.isMissing() ? QString() : value.toText();
}

}  // namespace aulivo
