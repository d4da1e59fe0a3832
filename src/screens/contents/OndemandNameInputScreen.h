/*
 * Adapts the common name input to a recording: the overrides supply its texts and limit, take the
 * name, and lead on or out. It keeps no state.
 */
#pragma once

#include "screens/NameInputScreen.h"

namespace aulivo {

/// The name under which somebody watches a recording.
class OndemandNameInputScreen final : public NameInputScreen {
protected:
    [[nodiscard]] QString title() const override;
    [[nodiscard]] QString caption() const override;
    [[nodiscard]] int maxLength() const override;
    [[nodiscard]] QString userName() const override;
    void insertUserName(const QString& name) override;
    void gotoNextScreen() override;
    void exitConfirmSheetCloseHandler() override;
};

}  // namespace aulivo
