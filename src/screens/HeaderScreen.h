#pragma once

#include "screens/AbstractMobileScreen.h"
#include "skins/SkinClassSet.h"

namespace aulivo {

class PushButton;
class QZLabel;

/// A screen with a white title bar: a title, and a button at each end. Derived screens fill `mainContainer`.
class HeaderScreen : public AbstractMobileScreen {
public:
    struct Header {
        QString title;
        bool rightButtonVisible = false;
        bool leftButtonVisible = false;
        std::optional<SkinClassSet> rightButtonSkinClass = {};  ///< none: "menu"
        std::optional<SkinClassSet> leftButtonSkinClass = {};   ///< none: "back"
    };

    explicit HeaderScreen(Header header) : _header(std::move(header)) {}

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

    virtual void onClickRightButton() {}
    virtual void onClickLeftButton() {}

    [[nodiscard]] virtual double widthBesideTitle() const { return 0; }  ///< of what stands to its right
    [[nodiscard]] double containerHeight() const;                        ///< what the title bar leaves
    [[nodiscard]] const std::shared_ptr<QZContainer>& mainContainer() const { return _mainContainer; }
    [[nodiscard]] const std::shared_ptr<QZLabel>& titleLabel() const { return _titleLabel; }  ///< none without a title
    [[nodiscard]] const std::shared_ptr<PushButton>& rightButton() const { return _rightButton; }
    [[nodiscard]] const std::shared_ptr<PushButton>& leftButton() const { return _leftButton; }

private:
    Header _header;
    std::shared_ptr<QZContainer> _titleBarContent;
    std::shared_ptr<QZContainer> _titleBarContentLine;
    std::shared_ptr<QZContainer> _mainContainer;
    std::shared_ptr<QZLabel> _titleLabel;
    std::shared_ptr<PushButton> _rightButton;
    std::shared_ptr<PushButton> _leftButton;
};

}  // namespace aulivo
