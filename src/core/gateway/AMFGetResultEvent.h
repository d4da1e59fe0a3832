#pragma once

#include "runtime/event/Event.h"

namespace aulivo {

/// How a gateway call ended: what the gateway returned, its fault or the transport's error event, or nothing.
class AMFGetResultEvent final : public Event {
public:
    static inline const QString SUCCESS = QStringLiteral("amfSuccess");
    static inline const QString ERROR = QStringLiteral("amfError");
    static inline const QString TIMEOUT = QStringLiteral("amfTimeout");

    AMFGetResultEvent(const QString& type, QString url, const Value& data = nullptr)
        : Event(type, data), _url(std::move(url))
    {
    }

    [[nodiscard]] const QString& url() const { return _url; }  ///< the gateway, as the caller gave it
    [[nodiscard]] const Value& data() const { return payload(); }
    [[nodiscard]] std::shared_ptr<Event> clone() const override
    {
        return make<AMFGetResultEvent>(type(), _url, data());
    }

private:
    QString _url;
};

}  // namespace aulivo
