#pragma once

#include "app/AulivoContent.h"

namespace aulivo {

class KeyEvent;
class QZTextInput;
class QidAuthComponent;
class SettingsSubTitleHeader;

/// The settings: the server and the account, of which one at a time is folded out. Tells with SettingsFixClickEvents
/// what is to become of the server's address.
class SettingsContent final : public AulivoContent {
public:
    explicit SettingsContent(QString amfUrl);

    void layout() override;
    void destroy() override;

protected:
    void createChildrens() override;
    [[nodiscard]] SkinClassSet bgSkinClass() const override;
    [[nodiscard]] SkinClassSet rightButtonSkinClass() const override;
    void onClickRightButton() override;

private:
    std::shared_ptr<SettingsSubTitleHeader> addHeader(const QString& title);
    void createServerPart();
    void fold(const std::shared_ptr<SettingsSubTitleHeader>& pressed);
    void showVersion();

    void endTyping(const KeyEvent& event);
    void determine(const QString& type);

    QString _amfUrl;
    std::shared_ptr<SettingsSubTitleHeader> _serverHeader;
    std::shared_ptr<QZContainer> _serverPart;
    std::shared_ptr<QZLabel> _serverCaption;
    std::shared_ptr<QZTextInput> _serverInput;
    std::shared_ptr<SettingsSubTitleHeader> _accountHeader;
    std::shared_ptr<QidAuthComponent> _accountPart;
    std::shared_ptr<QZLabel> _version;
};

}  // namespace aulivo
