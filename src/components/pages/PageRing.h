#pragma once

#include "components/pages/ModeChangeableBaseMode.h"

namespace aulivo {

class Bitmap;
class SwitchableContainer;

/// The pages of a phone's room, of which one fills the screen; each is a layout. One that the user throws out gives way
/// to its neighbour in the ring, past those on which there is nothing to see.
class PageRing final : public QZContainer {
public:
    void add(int layout, const std::shared_ptr<ModeChangeableBaseMode>& page);
    void addText(int layout, const std::shared_ptr<SwitchableContainer>& text);  ///< a page of its own
    [[nodiscard]] bool has(int layout) const { return placeOf(layout) < std::ssize(_pages); }
    [[nodiscard]] bool isAt(int layout) const { return placeOf(layout) == _current; }

    void show(int layout) { show(placeOf(layout), From::Right); }  ///< nothing happens if it is there
    void step(int direction);  ///< to the next page on which there is something to see

    void setEnableSwipe(bool enable);                 ///< off until it is called
    void setCoveredStrips(double top, double right);  ///< that texts keep clear of

    Callback<void(int layout, int place)> didStep;  ///< by the user's throw or by `step`

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    struct Page {
        int layout;
        std::shared_ptr<ModeChangeableBaseMode> view;
    };
    enum class From { Left, Right };

    [[nodiscard]] int placeOf(int layout) const;
    void thrown(int direction);
    void show(int place, From side);

    std::shared_ptr<Bitmap> _background;
    std::vector<Page> _pages;
    int _current = -1;  // none before the first one
    std::vector<std::shared_ptr<SwitchableContainer>> _texts;
};

}  // namespace aulivo
