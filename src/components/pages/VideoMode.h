#pragma once

#include "components/pages/ModeChangeableBaseMode.h"

namespace aulivo {

class UserSeatComponent;

/// The presenter, and beside it the speaker while there is one.
class VideoMode final : public ModeChangeableBaseMode {
public:
    using Seat = std::shared_ptr<UserSeatComponent>;

    VideoMode(Seat mainVideo, Seat subVideo, std::function<bool()> hasSpeaker)
        : _mainVideo(std::move(mainVideo)), _subVideo(std::move(subVideo)), _hasSpeaker(std::move(hasSpeaker))
    {
    }

    void setButtonColumn(QSizeF size);  ///< it lies over the pictures at the top right, but never over their names
    void layout() override;             ///< again when a speaker has come or gone
    void destroy() override;

protected:
    void initialize() override;

private:
    Seat _mainVideo;
    Seat _subVideo;
    std::function<bool()> _hasSpeaker;
    QSizeF _buttonColumn{0, 0};
};

}  // namespace aulivo
