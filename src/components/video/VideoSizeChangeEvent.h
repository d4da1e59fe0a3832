#pragma once

#include <QSizeF>

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The picture in a seat has another size. Goes up to everybody around the seat.
class VideoSizeChangeEvent final : public EventClass<VideoSizeChangeEvent> {
public:
    static inline const QString CHANGE = u"quazel.mobile.seminar.components.video.events.VideoSizeChangeEvent.CHANGE"_s;

    VideoSizeChangeEvent(const QString& type, QSize size) : EventClass(type, {}, true), _size(size) {}

    [[nodiscard]] int videoWidth() const { return _size.width(); }
    [[nodiscard]] int videoHeight() const { return _size.height(); }

private:
    QSize _size;
};

}  // namespace aulivo
