#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class QZLabel;
class SkinnableComponent;

/// A scene or a chapter in the list of a recording.
class ChapterRow final : public QZContainer {
public:
    struct Place {
        bool isChapter = false;
        QString caption;
        int sceneIndex = 0;  ///< as recorded
        int chapterIndex = -1;
        int time = 0;  ///< milliseconds into the scene
    };

    explicit ChapterRow(Place place) : _place(std::move(place)) {}

    [[nodiscard]] const Place& place() const { return _place; }
    void highlight(bool isPresent);

    [[nodiscard]] static double rowHeight();
    void layout() override;

protected:
    void initialize() override;

private:
    Place _place;
    bool _isPresent = false;
    std::shared_ptr<SkinnableComponent> _icon;
    std::shared_ptr<QZLabel> _caption;
    std::shared_ptr<QZLabel> _time;
};

}  // namespace aulivo
