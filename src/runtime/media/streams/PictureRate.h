#pragma once

#include <QtGlobal>
#include <limits>

namespace aulivo {

/// How many bytes a second a camera's pictures may take. Where a line carries less than the service allows, each of
/// them would hold up the sound for long: so they get coarser, until few have to be left out. Finer ones are tried
/// soon, and ever more seldom where that was in vain.
class PictureRate {
public:
    /// For a picture that is sent now. 0, also in place of what is allowed: as many as the quality takes.
    [[nodiscard]] int next(int allowed, double framesPerSecond);
    void noteSent(qsizetype bytes) { _bytes += bytes; }
    void noteLeftOut() { ++_leftOut; }
    void noteStall() { _leftOut = 0; }  ///< pictures are left out that would wait however small they were

private:
    [[nodiscard]] bool isLimited() const { return _most < std::numeric_limits<double>::infinity(); }
    void judge(bool areTooLarge, int allowed, double framesPerSecond);

    double _most = std::numeric_limits<double>::infinity();
    int _patience = 1;  // periods until finer pictures are tried, once they had to get coarser
    int _pause = 0;     // those that are left; less than 0 while finer ones are tried

    // In this period
    int _sent = 0;
    int _leftOut = 0;
    qsizetype _bytes = 0;
};

}  // namespace aulivo
