#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class ButtonRow;
class QZLabel;
class VideoComponentModel;
class VideoDisplay;

/// What the models of a room's seats play, side by side. Beneath each it tells what it does; above are the user's
/// switches and the reload.
class StreamsView final : public QZContainer {
protected:
    void initialize() override;
    void layout() override;

private:
    struct Seat {
        std::shared_ptr<VideoComponentModel> model;
        std::shared_ptr<VideoDisplay> display;
        std::shared_ptr<QZLabel> news;
        QStringList told;
    };

    void addSeat(const QString& name, const std::shared_ptr<VideoComponentModel>& model);
    static void tell(Seat& seat, const QString& news);

    std::shared_ptr<ButtonRow> _buttons;
    std::vector<std::unique_ptr<Seat>> _seats;
};

}  // namespace aulivo
