#pragma once

#include "skins/SkinClassSet.h"
#include "ui/QZScreen.h"

namespace aulivo {

class PushButton;
class Spacer;

/// Where the client starts without an invocation, and where every road returns: the network check, the list of
/// contents, and the entry of a key.
class MainMenuScreen final : public QZScreen {
public:
    void willStackPush() override;
    void didStackPop() override { destroy(); }
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    using Target = std::function<std::shared_ptr<QZScreen>()>;
    std::shared_ptr<PushButton> addButton(const SkinClassSet& skin, const Target& target);
    void addGap();
    void dressListButton();
    void fitButtons();

    std::vector<std::shared_ptr<PushButton>> _buttons;
    std::shared_ptr<PushButton> _listButton;     // one of them
    std::vector<std::shared_ptr<Spacer>> _gaps;  // between the buttons
    std::shared_ptr<Component> _amfUrlSettingsButton;
};

}  // namespace aulivo
