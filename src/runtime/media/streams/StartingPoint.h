#pragma once

#include <vector>

namespace aulivo {

class Value;

/// Where the server of a recording is asked to begin, so that a place of it can be seen.
/// Most begin at the last key frame before the place. Some take the next one, which may be long after it: they are
/// asked for an earlier place then.
class StartingPoint {
public:
    void learnFile(const Value& description);  ///< which may tell its key frames

    static constexpr double usuallyToleratedMs = 1000;
    void setPlace(double ms, double toleratedMs = usuallyToleratedMs);  ///< so much later it may begin
    void stay() { _isSettled = true; }                                  ///< the server isn't sent anywhere
    [[nodiscard]] double askedMs() const { return _askedMs; }
    /// Something has come. False: the server has begun elsewhere; there is another place to ask for now.
    /// Sound needs no key frame: where it alone is late, nobody has spoken.
    [[nodiscard]] bool accept(double arrivedMs, bool isPicture);
    [[nodiscard]] bool isSettled() const { return _isSettled; }  ///< the server has begun early enough, or can't

    [[nodiscard]] double lastKeyFrameMs(double placeMs) const;  ///< minus infinity where none is known

private:
    [[nodiscard]] double justBeforeKeyFrame() const;

    std::vector<double> _keyFramesMs;
    bool _takesNextKeyFrame = false;
    double _placeMs = 0;
    double _toleratedMs = 0;
    double _askedMs = 0;
    bool _isSettled = false;
};

}  // namespace aulivo
