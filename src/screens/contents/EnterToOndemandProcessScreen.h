#pragma once

#include "screens/contents/EnterToContentsProcessScreen.h"

namespace aulivo {

class ConnectOndemandErrorEvent;

/// Enters the present recording.
class EnterToOndemandProcessScreen final : public EnterToContentsProcessScreen {
public:
    EnterToOndemandProcessScreen();

    /// Why the servers of a recording can't be entered, the first time or once more.
    [[nodiscard]] static QString connectError(const ConnectOndemandErrorEvent& failure);

protected:
    void run() override;
    [[nodiscard]] QString successEvent() const override;
    [[nodiscard]] QStringList failureEvents() const override;
    [[nodiscard]] QString messageOf(const Event& failure) const override;
    [[nodiscard]] std::shared_ptr<QZScreen> room() const override;
    [[nodiscard]] std::shared_ptr<QZScreen> descriptionScreen() const override;
};

}  // namespace aulivo
