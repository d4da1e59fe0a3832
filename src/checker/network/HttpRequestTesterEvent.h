#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// How it went to fetch the checker's picture in one way.
class HttpRequestTesterEvent final : public EventClass<HttpRequestTesterEvent> {
public:
    static inline const QString DID_FINISHED_HTTP_REQUEST_TEST = QStringLiteral("didFinishedHttpRequestTest");

    HttpRequestTesterEvent(const QString& type, int rankCode, QString description)
        : EventClass(type), _rankCode(rankCode), _description(std::move(description))
    {
    }

    [[nodiscard]] int rankCode() const { return _rankCode; }
    [[nodiscard]] const QString& description() const { return _description; }  ///< its line of the report

private:
    int _rankCode;
    QString _description;
};

}  // namespace aulivo
