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
    [[nodiscard]] const Page& current() const { return _current; }  ///< none before the first one
    /// The page slides in; `then` follows when it is there. Nothing happens if it is.
    void show(const Page& page, From side = From::Right, const std::function<void()>& then = {});
    void enter() { _current->activate(); }  ///< the room is about to be seen
    void step(int direction);               ///< to the next page on which there is something to see

    void setEnableSwipe(bool enable);

    Callback<void(const Page&)> willShow;  ///< another page
    Callback<void(int)> didStep;           ///< to this place, by the user's throw or by `step`

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    void thrown(int direction);

    std::shared_ptr<Bitmap> _background;
    std::vector<Page> _pages;
    Page _current;
    bool _enableSwipe = true;
};

}  // namespace aulivo
