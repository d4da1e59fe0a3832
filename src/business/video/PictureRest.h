#pragma once

namespace aulivo {

class PlayStream;

/// Who talks with others must hear them in time, and can do without seeing them for a while. Where a line carries less
/// than is sent, all would come later and later: so no more pictures are sent until the sound is in time again. As they
/// may fill the line once more, they come back after ever longer rests, until they last.
class PictureRest {
public:
    /// What was sent and hasn't come yet holds up whatever is sent now.
    [[nodiscard]] static bool isLineBusy(const PlayStream& stream);

    void look(const PlayStream& stream);  ///< to be called each second
    [[nodiscard]] bool isOn() const { return _isOn; }

private:
    void judgeLine(const PlayStream& stream);
    void begin(bool isInVain);  // the last one was

    double _secondsUnderway = 0;  // as of the last look
    int _timesFilling = 0;        // looks in a row
    bool _isOn = false;
    double _changedAtMs = 0;
    double _lengthMs = 0;  // of the present or last rest, at least
};

}  // namespace aulivo
