#pragma once

#include "components/layout/ModeChangeableBaseMode.h"

namespace aulivo {

class Bitmap;

/// The pages of a phone's room, of which one fills the screen. One that the user throws out gives way to its neighbour
/// in the ring, past those on which there is nothing to see.
class PageRing final : public QZContainer {
public:
    using Page = std::shared_ptr<ModeChangeableBaseMode>;
    enum class From { Left, Right };

    Page add(const Page& page);
    [[nodiscard]] int indexOf(const Page& page) const;

    [[nodiscard]] int current() const { return _current; }  ///< -1 before the first one
    /// The page slides in; `then` follows when it is there. Nothing happens if it is.
    void show(int index, From side = From::Right, const std::function<void()>& then = {});
    void enter() { _pages.at(_current)->activate(); }  ///< the room is about to be seen
    void step(int direction);                          ///< to the next page on which there is something to see

    void setEnableSwipe(bool enable);

    Callback<void(int)> willShow;  ///< another page, by its index
    Callback<void(int)> didStep;   ///< because the user threw the one before out, or `step` was called

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    void thrown(int direction);

    std::shared_ptr<Bitmap> _background;
    std::vector<Page> _pages;
    int _current = -1;
    bool _enableSwipe = true;
};

}  // namespace aulivo
