#pragma once

#include "components/video/OndemandMovieSeatComponent.h"

namespace aulivo {

class BoardFrame;
class OndemandWhiteboardComponentModel;

/// The board of a recording, and over it the movie while there is one.
class OndemandWhiteboardComponent final : public QZContainer {
public:
    void switchMovieSpeedStream(const std::vector<OndemandStreamData>& current,
                                const std::vector<OndemandStreamData>& next)
    {
        _movie->switchSpeedStream(current, next);
    }

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    std::shared_ptr<OndemandWhiteboardComponentModel> _model;
    std::shared_ptr<BoardFrame> _board;
    std::shared_ptr<OndemandMovieSeatComponent> _movie;
};

}  // namespace aulivo
