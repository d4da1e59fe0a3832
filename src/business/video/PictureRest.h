#pragma once

namespace aulivo {

class PlayStream;

/// Who talks with others must hear them in time, and can do without seeing them for a while. Where a line carries less
/// than is sent, all would come later and later: so no more pictures are sent for a while. As they may fill the line
/// once more, they come back after ever longer rests, until they last. Where somebody else fills it, as by a download,
/// a rest wins nothing, and is over as soon as that shows.
class PictureRest {
public:
    /// What was sent and hasn't come yet holds up whatever is sent now.
    [[nodiscard]] static bool isLineBusy(const PlayStream& stream);

    void look(const PlayStream& stream);  ///< to be called each second
    [[nodiscard]] bool isOn() const { return _isOn; }

private:
    // More: seconds underway than at the last look
    [[nodiscard]] bool isNeeded(double more);
    [[nodiscard]] bool isOver(double more);
    void turn();  // on or off
    /// A rest has helped, and the pictures have just come back.
    [[nodiscard]] bool isTrial() const;
    [[nodiscard]] double secondsUnchanged() const;

    double _secondsUnderway = 0;  // as of the last look
    double _withoutPictures = 0;  // of those, at least: by others, or as the way is so long
    double _worthwhile = 0;       // a rest is, if fewer seconds are underway in it
    double _length = 0;           // of the present or last rest, at least, in seconds; 0: it has won nothing
    double _signsOfFilling = 0;   // of the line, by the pictures
    bool _isOn = false;
    double _changedAtMs = 0;
};

}  // namespace aulivo
