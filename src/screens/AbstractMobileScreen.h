#pragma once

#include "core/NotificationCenter.h"
#include "ui/QZScreen.h"

namespace aulivo {

class QZAlert;

/// Base of the full screens: hears the application's notifications from its push to its pop, also while another screen
/// covers it. It hears the return to the foreground once after each leave.
class AbstractMobileScreen : public QZScreen {
public:
    void willStackPush() override;
    void willStackPop() override { removeAllObservers(); }
    void didStackPop() override { destroy(); }
    void destroy() override;

protected:
    virtual void nApplicationActivateHandler();
    virtual void nApplicationDeactivateHandler();
    virtual void nApplicationInvokeHandler() {}
    virtual void nApplicationBackButtonClickHandler() {}

    void addObservers();  ///< of all but the return to the foreground
    void removeAllObservers();

    /// Shows an alert that goes with this screen, at the latest.
    const std::shared_ptr<QZAlert>& tell(const QString& title, const QString& message = {});

private:
    void observe(InternedName name, void (AbstractMobileScreen::*handler)());

    std::shared_ptr<QZAlert> _alert;  // the last one
};

}  // namespace aulivo
