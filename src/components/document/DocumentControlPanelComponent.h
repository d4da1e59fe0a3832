#pragma once

#include "components/player/PlayerBar.h"

namespace aulivo {

/// The bar of the document room: its title, which page is shown, and the way out.
class DocumentControlPanelComponent final : public PlayerBar {
public:
    void updatePageInfo(const QString& label);

    void layout() override;

protected:
    void initialize() override;

private:
    std::shared_ptr<QZLabel> _pageLabel;
};

}  // namespace aulivo
