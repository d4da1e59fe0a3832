#pragma once

#include "screens/HeaderScreen.h"

namespace aulivo {

class QZScrollPanel;
class SkinnableComponent;

/// What a content is, and the button that starts it. Derived screens know the content; what they tell is read once,
/// when the screen is built.
class ContentsDescriptionScreen : public HeaderScreen {
public:
    ContentsDescriptionScreen();

    void layout() override;

protected:
    void initialize() override;

    [[nodiscard]] virtual SkinClassSet titleIconSkinClassSet() const;
    [[nodiscard]] virtual QString titleStr() const = 0;
    [[nodiscard]] virtual QString subTitleStr() const = 0;
    [[nodiscard]] virtual QString descriptionStr() const = 0;
    [[nodiscard]] virtual SkinClassSet startButtonSkin() const;

    [[nodiscard]] virtual std::shared_ptr<QZScreen> nextScreen() const { return nullptr; }
    virtual void onClickStartButton();  ///< goes there
    virtual void gotoPrevScreen();      ///< to a list that may have this content, else to the main menu

    void onClickRightButton() override;
    void onClickLeftButton() override { gotoPrevScreen(); }
    void nApplicationBackButtonClickHandler() override { gotoPrevScreen(); }

private:
    std::shared_ptr<SkinnableComponent> _typeIcon;
    std::shared_ptr<QZLabel> _contentsTitleLabel;
    std::shared_ptr<QZScrollPanel> _titleScroller;
    std::shared_ptr<QZLabel> _contentsSubTitleLabel;
    std::shared_ptr<PushButton> _startButton;
    std::shared_ptr<QZLabel> _descLabel;
    std::shared_ptr<QZContainer> _descContainer;
    std::shared_ptr<QZScrollPanel> _descScroller;
};

}  // namespace aulivo
