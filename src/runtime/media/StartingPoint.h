#pragma once

#include <optional>
#include <vector>

namespace aulivo {

class Value;

/// Where the server of a recording is asked to begin, so that a place of it can be seen.
/// Most begin at the last key frame before the place. Some take the next one, which may be long after it: they are
/// asked for an earlier place then. After a rest, some go on by a clock of their own, which may be anywhere.
class StartingPoint {
public:
    void learnFile(const Value& description);  ///< which may tell its key frames

    void setPlace(double ms);
    void goOnAt(double ms);             ///< after a rest: the server isn't asked for a place unless it goes elsewhere
    void stay() { _isSettled = true; }  ///< the server refuses to go there
    [[nodiscard]] double askedMs() const { return _askedMs; }
    /// Something has come. False: the server has begun elsewhere; there is another place to ask for now.
    /// Sound needs no key frame: where it alone is late, nobody has spoken.
    [[nodiscard]] bool accepts(double arrivedMs, bool isPicture);

private:
    void ask();
    [[nodiscard]] bool goesOn(double arrivedMs, bool isTooLate);
    [[nodiscard]] double justBeforeKeyFrame() const;

    std::vector<double> _keyFramesMs;
    bool _takesNextKeyFrame = false;
    double _placeMs = 0;
    double _toleratedMs = 0;
    double _askedMs = 0;
    double _goesOnSinceMs = 0;
    std::optional<double> _doubtedMs;  // what came first after a rest: there may be nothing before it
    bool _goesOnWell = false;          // there was nothing
    bool _isAsked = false;             // for a place; else it goes on by itself
    bool _isSettled = false;           // the server has begun early enough, or can't
};

}  // namespace aulivo
