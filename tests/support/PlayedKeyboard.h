#pragma once

#include <QRectF>
#include <memory>

namespace aulivo::testing {

/// While it lives, the desktop has a keyboard on the screen, which comes and goes when it is told to.
class PlayedKeyboard {
public:
    explicit PlayedKeyboard(QRectF place);  ///< on the screen
    ~PlayedKeyboard();
    PlayedKeyboard(const PlayedKeyboard&) = delete;
    PlayedKeyboard& operator=(const PlayedKeyboard&) = delete;

    [[nodiscard]] bool isUp() const;
    void lower();  ///< by a key of its own, or by the desktop

private:
    class Context;
    std::unique_ptr<Context> _context;
};

}  // namespace aulivo::testing
