#pragma once

#include <QSizeF>

#include "runtime/event/EventSource.h"

namespace aulivo {

class QZContainer;

/// What containers need of the application object that stands above them. Dispatches its events, "stageResize" first.
class QZContainerHost : public EventSource {
public:
    /// The application object of phones and tablets, or the desktop's.
    [[nodiscard]] static std::shared_ptr<QZContainerHost> get(bool isMobile);

    [[nodiscard]] virtual QSizeF stageSize() const = 0;           ///< empty while there is no stage
    [[nodiscard]] virtual double topMargin() const { return 0; }  ///< what screens leave free
    [[nodiscard]] virtual double freeStrip() const { return 0; }  ///< what windows leave free below that
    virtual void forgetView(const QZContainer* /*destroyed*/) {}  ///< the container shall not come back by itself
};

}  // namespace aulivo
