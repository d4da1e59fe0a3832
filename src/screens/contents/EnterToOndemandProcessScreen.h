#pragma once

#include "screens/contents/EnterToContentsProcessScreen.h"

namespace aulivo {

/// Enters the present recording.
class EnterToOndemandProcessScreen final : public EnterToContentsProcessScreen {
public:
    EnterToOndemandProcessScreen();

protected:
    void run() override;
    [[nodiscard]] QString successEvent() const override;
    [[nodiscard]] QStringList failureEvents() const override;
    [[nodiscard]] QString messageOf(const Event& failure) const override;
    [[nodiscard]] std::shared_ptr<QZScreen> room() const override;
    [[nodiscard]] std::shared_ptr<QZScreen> descriptionScreen() const override;
};

}  // namespace aulivo
