#pragma once

#include "app/ProcessingCauseType.h"
#include "runtime/event/EventSource.h"
#include "runtime/time/Schedule.h"
#include "screens/AbstractMobileScreen.h"

namespace aulivo {

/// Enters a recording or document behind the busy overlay, and shows its room. What fails is told, and leads back to
/// the main menu.
class EnterToContentsProcessScreen : public AbstractMobileScreen {
public:
    void willStackPush() override;
    void willStackPop() override;

protected:
    /// `core`: enters, and tells how that went. `cause`: of the busy overlay.
    EnterToContentsProcessScreen(std::shared_ptr<EventSource> core, ProcessingCauseType cause)
        : _core(std::move(core)), _cause(cause)
    {
    }
    void initialize() override;
    void nApplicationBackButtonClickHandler() override;

    virtual void run() = 0;
    [[nodiscard]] virtual QString successEvent() const = 0;
    [[nodiscard]] virtual QStringList failureEvents() const = 0;
    [[nodiscard]] virtual QString messageOf(const Event& failure) const = 0;
    [[nodiscard]] virtual std::shared_ptr<QZScreen> room() const = 0;
    [[nodiscard]] virtual std::shared_ptr<QZScreen> descriptionScreen() const = 0;

    [[nodiscard]] static QString enterError(const QString& code);
    [[nodiscard]] static QString loadError();

private:
    void enter();
    void leaveServers();
    void fail(const Event& failure);

    std::shared_ptr<EventSource> _core;
    ProcessingCauseType _cause;
    Schedule::Ticket _start = 0;
};

}  // namespace aulivo
