#pragma once

#include "app/Confirmation.h"
#include "qstaff/QstaffPanel.h"

namespace aulivo {

class QZTextInput;

/// The staff's panel in a live room. Who types the staff's key there can test the content network.
class LiveQstaffPanel final : public QstaffPanel {
public:
    static const QString DEVELOPPER_KEY;  ///< a setting of the build; empty: there are no tests

    void destroy() override;

protected:
    void initialize() override;
    [[nodiscard]] std::shared_ptr<QstaffManager> createManager() const override;
    void createLeftInfo() override;

private:
    void debug();

    std::shared_ptr<QZTextInput> _keyInput;
    Confirmation _debugSheet;
};

}  // namespace aulivo
