/*
 * Reports trouble with a picture under a single event type, DID_ERROR, so listeners tell the cases
 * apart by errorType(). Number and description are set on construction and only read afterwards.
 */
#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// A whiteboard picture made trouble.
class WhiteboardViewportErrorEvent final : public EventClass<WhiteboardViewportErrorEvent> {
public:
    static inline const QString DID_ERROR = QStringLiteral("didErrorWhiteboardViewport");

    enum ErrorType : int { IMAGE_FAILED = 1, THUMBNAIL_FAILED = 2, IMAGE_UNUSABLE = 3, IMAGE_SLOW = 4 };

    WhiteboardViewportErrorEvent(int errorType, QString errorDesc)
        : EventClass(DID_ERROR), _errorType(errorType), _errorDesc(std::move(errorDesc))
    {
    }

    [[nodiscard]] int errorType() const { return _errorType; }
    [[nodiscard]] const QString& errorDesc() const { return _errorDesc; }

private:
    int _errorType;
    QString _errorDesc;
};

}  // namespace aulivo
