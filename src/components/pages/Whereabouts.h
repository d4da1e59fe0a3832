#pragma once

#include <vector>

namespace aulivo {

/// Where the user is in a room: at a place of the own choice, or where something plays. When that is over, they are
/// where something else still plays, else at their own place again. Places are layouts; on phones each is a page.
class Whereabouts final {
public:
    enum class Device { Phone, Tablet };
    enum class Show { Desktop, Movie };

    explicit Whereabouts(Device device) : _device(device) {}

    [[nodiscard]] int layout() const;

    void choose(int layout);                     ///< the hosts do: it is the own place from now on, whatever plays
    void turnTo(int layout);                     ///< the user does; the page of a show is only visited
    void call(Show show) { watch(show, true); }  ///< it begins, and is brought into view
    void end(Show show);

private:
    struct Playing {
        Show show;
        bool hasCalled;  // else it is forgotten by who turns elsewhere
    };

    void watch(Show show, bool hasCalled);
    [[nodiscard]] std::vector<Playing>::const_iterator find(Show show) const;
    [[nodiscard]] int layoutOf(Show show) const;

    Device _device;
    int _own = 0;
    bool _isWatching = false;
    std::vector<Playing> _playing;  // the last one is in view
};

}  // namespace aulivo
