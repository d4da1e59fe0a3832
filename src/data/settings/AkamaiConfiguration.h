#pragma once

#include <QStringList>

#include "runtime/value/Value.h"

namespace aulivo {

/// The CDN settings of the live seminar: where the audience's streams come from on that kind of relay, and their names.
/// One record for the process, refilled by each live login.
class AkamaiConfiguration final : public Object {
public:
    static void create(const Value& data);

    [[nodiscard]] static QString cpCode() { return text("akamaiCpCode"); }
    [[nodiscard]] static QString password() { return text("akamaiPublishPassword"); }  ///< a secret: never trace it
    [[nodiscard]] static QString hostServer() { return text("chairmanHostServer"); }   ///< host/application path
    [[nodiscard]] static QString endpointAddress() { return hostServer(); }            ///< where it is connected to
    [[nodiscard]] static QString presenterStreamName() { return text("chairmanStreamName"); }
    [[nodiscard]] static QString speakerStreamName() { return text("speakerStreamName"); }
    [[nodiscard]] static QString sharingStreamName() { return text("sharingStreamName"); }
    [[nodiscard]] static QString subscribeStreamPort() { return text("subscribeStreamPort"); }
    [[nodiscard]] static QString subscribeStreamProtocol() { return text("subscribeStreamProtocol"); }
    [[nodiscard]] static QString highBitrateStreamName() { return text("highBitrateStreamName"); }
    [[nodiscard]] static QString middleBitrateStreamName() { return text("middleBitrateStreamName"); }
    [[nodiscard]] static QString lowBitrateStreamName() { return text("lowBitrateStreamName"); }
    [[nodiscard]] static QStringList transcoderStreamNames();
    [[nodiscard]] static QStringList multiBitrateStreamNames();  ///< those that are set, lowest first

private:
    static std::shared_ptr<AkamaiConfiguration> instance();
    [[nodiscard]] static QString text(const char* key);

    Value _texts = Value::record();
    QStringList _transcoderStreamNames;
};

}  // namespace aulivo
