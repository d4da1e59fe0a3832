#pragma once

#include <vector>

namespace aulivo {

/// Where the user is in a room: at a place of the own choice, or where something is shown. When that is over, they are
/// where they were before, unless that is over as well. Places are layouts; on phones each is a page.
class Whereabouts final {
public:
    enum class Device { Phone, Tablet };
    enum class Show { Desktop, Movie, OwnSpeech };  ///< who speaks sees the people

    explicit Whereabouts(Device device) : _device(device) {}

    [[nodiscard]] int layout() const;

    void choose(int layout);  ///< the own place from now on, whatever is shown
    void turnTo(int layout);  ///< the user does: chooses it, but only visits the page of a desktop
    void call(Show show);     ///< it begins, and is brought into view
    void end(Show show);

private:
    [[nodiscard]] int layoutFor(Show show, int present) const;

    Device _device;
    int _own = 0;
    std::vector<Show> _visited;  // from the own place on; the last one is in view
};

}  // namespace aulivo
