#pragma once

#include "runtime/encoding/XmlNode.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// An XML request has ended, for one of the reasons of XMLRequestReasonType.
class XMLRequestActionEvent final : public EventClass<XMLRequestActionEvent> {
public:
    static inline const QString REQUEST_FINISH = QStringLiteral("requestFinish");

    explicit XMLRequestActionEvent(QString reason, XmlNode xml = {})
        : EventClass(REQUEST_FINISH), _reason(std::move(reason)), _xml(std::move(xml))
    {
    }

    [[nodiscard]] const QString& reason() const { return _reason; }
    [[nodiscard]] const XmlNode& xml() const { return _xml; }  ///< the root element; empty unless the request succeeded

private:
    QString _reason;
    XmlNode _xml;
};

}  // namespace aulivo
