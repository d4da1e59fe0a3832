#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// How a gateway call ended: what the gateway returned, its fault or the transport's error event, or nothing.
class AMFGetResultEvent final : public EventClass<AMFGetResultEvent> {
public:
    static inline const QString SUCCESS = QStringLiteral("amfSuccess");
    static inline const QString ERROR = QStringLiteral("amfError");
    static inline const QString TIMEOUT = QStringLiteral("amfTimeout");

    AMFGetResultEvent(const QString& type, QString url, const Value& data = nullptr)
        : EventClass(type, data), _url(std::move(url))
    {
    }

    [[nodiscard]] const QString& url() const { return _url; }  ///< the gateway, as the caller gave it
    [[nodiscard]] const Value& data() const { return value(); }

private:
    QString _url;
};

}  // namespace aulivo
