#pragma once

#include "runtime/object/Callback.h"

namespace aulivo {

/// Whether the line from a recording's server is busy: answers wait behind all that is underway, and so it is asked
/// now and then. Each connection has its own: an earlier one may have led elsewhere, or owe an answer for ever.
class LineProbe final : public Object {
public:
    using Question = Callback<void(const Callback<void()>& answered)>;

    explicit LineProbe(Question question) : _question(std::move(question)) {}

    void ask();  ///< nothing while an answer is awaited, or has just come
    [[nodiscard]] bool isBusy() const;

    /// The server has answered what it was asked at that time: whatever it had sent before has come.
    Callback<void(double askedAtMs)> onAnswer;

private:
    void didAnswer();

    Question _question;
    bool _isAsked = false;
    double _askedAtMs = 0;     // last
    double _answerTookMs = 0;  // the last one
    double _wayMs = 700;       // to the server and back, as far as it is known; at first: by satellite
};

}  // namespace aulivo
