/*
 * Supplies what the base class needs to enter a document: the core to start, the events to wait
 * for and the screens on either side. The constructor takes nothing, since the core is a shared
 * instance.
 */
#pragma once

#include "screens/contents/EnterToContentsProcessScreen.h"

namespace aulivo {

/// Opens the present document.
class EnterToDocumentProcessScreen final : public EnterToContentsProcessScreen {
public:
    EnterToDocumentProcessScreen();

protected:
    void run() override;
    [[nodiscard]] QString successEvent() const override;
    [[nodiscard]] QStringList failureEvents() const override;
    [[nodiscard]] QString messageOf(const Event& failure) const override;
    [[nodiscard]] std::shared_ptr<QZScreen> room() const override;
    [[nodiscard]] std::shared_ptr<QZScreen> descriptionScreen() const override;
};

}  // namespace aulivo
