#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class BannerComponent;
class Bitmap;
class UserSeatComponent;

/// Everything that a tablet's room shows at once, in one of three layouts: the people in a column beside the board, the
/// people alone, or the board alone. A shared desktop takes the board's place.
class SuiteViews final : public QZContainer {
public:
    struct Views {
        std::shared_ptr<QZContainer> whiteboard;
        std::shared_ptr<QZContainer> switchableArea;
        std::shared_ptr<BannerComponent> banner;
        std::shared_ptr<UserSeatComponent> mainVideo;
        std::shared_ptr<UserSeatComponent> subVideo;
        std::shared_ptr<UserSeatComponent> sharingVideo;
    };
    struct Situation {
        bool hasSpeaker = false;
        bool hasDesktop = false;
    };

    /// A board may fill its place, or take a centred box of 4:3 in it.
    enum class BoardPlace { All, Box };

    SuiteViews(Views views, std::function<Situation()> situation, BoardPlace boardPlace)
        : _views(std::move(views)), _situation(std::move(situation)), _boardPlace(boardPlace)
    {
    }

    void show(int layout);
    void arrange() { arrange(false); }     ///< for the present layout and situation
    void moveSpeaker() { arrange(true); }  ///< has come or gone: the people move to their places

    Callback<void(int layout)> didTurn;  ///< to another layout, whoever wanted it
    void removeLayoutManagerEvent();     ///< from now on it stays as it is

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    struct Places;

    void followLayout();
    void updateVisibilities();
    void arrange(bool animated);
    [[nodiscard]] Places places() const;
    [[nodiscard]] std::vector<std::shared_ptr<QZContainer>> all() const;  ///< from the bottom up

    Views _views;
    std::function<Situation()> _situation;
    BoardPlace _boardPlace;
    std::shared_ptr<Bitmap> _background;
};

}  // namespace aulivo
