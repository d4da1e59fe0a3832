#pragma once

#include "core/NotificationCenter.h"
#include "ui/QZScreen.h"

namespace aulivo {

class QZAlert;

/// Base of the full screens: hears what happens to the application from its push to its pop, also while another screen
/// covers it.
class AbstractMobileScreen : public QZScreen {
public:
    void willStackPush() override;
    void willStackPop() override;
    void didStackPop() override { destroy(); }
    void destroy() override;

protected:
    virtual void nApplicationDeactivateHandler() {}
    virtual void nApplicationActivateHandler() {}  ///< it has come back
    virtual void nApplicationInvokeHandler() {}
    virtual void nApplicationBackButtonClickHandler() {}

    void addObservers();
    void removeAllObservers();

    /// Shows an alert that goes with this screen, at the latest.
    const std::shared_ptr<QZAlert>& tell(const QString& title, const QString& message = {});
    /// Tells why there is no way on in this session. `leave` follows once that has been read.
    void giveUp(const QString& why, const EventHandler& leave);

private:
    bool _isInBackground = false;
    std::shared_ptr<QZAlert> _alert;  // the last one
};

}  // namespace aulivo
