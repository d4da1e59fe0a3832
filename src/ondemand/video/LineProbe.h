#pragma once

#include "runtime/object/Callback.h"

namespace aulivo {

/// Whether the line from a recording's server is busy: answers wait behind all that is underway, and so it is asked
/// now and then.
class LineProbe final : public Object {
public:
    using Question = Callback<void(const Callback<void()>& answered)>;

    void begin(Question question);  ///< over a new connection
    /// Nothing while an answer is awaited, or has just come. Until the first one it asks again: some questions are left
    /// unanswered, and `question` may know another.
    void ask();
    [[nodiscard]] bool isBusy() const;  ///< never, where the server leaves questions unanswered

    /// The server has answered what it was asked at that time: whatever it had sent before has come.
    Callback<void(double askedAtMs)> onAnswer;

private:
    static constexpr double longestWayMs = 700;  // there and back, by satellite

    void didAnswer(double askedAtMs);

    Question _question;
    bool _isAsked = false;
    double _askedAtMs = 0;         // last
    double _answerTookMs = 0;      // the last one
    double _wayMs = longestWayMs;  // to the server and back, as far as it is known
    bool _hasAnswered = false;     // ever
};

}  // namespace aulivo
