#pragma once

#include "runtime/object/Callback.h"

namespace aulivo {

class OndemandServerConnectionManager;

/// Whether the line from a recording's server is busy: answers wait behind all that is underway, and so it is asked
/// now and then.
class LineProbe final : public Object {
public:
    /// The server has answered what it was asked at that time: whatever it had sent before has come.
    Callback<void(double askedAtMs)> onAnswer;

    void begin(std::shared_ptr<OndemandServerConnectionManager> server);  ///< its connection is new
    void ask();                         ///< nothing while an answer is awaited, or has just come
    [[nodiscard]] bool isBusy() const;  ///< never, where the server leaves questions unanswered

private:
    void didAnswer();

    std::shared_ptr<OndemandServerConnectionManager> _server;
    bool _isAsked = false;
    double _askedAtMs = 0;      // last
    double _answerTookMs = 0;   // the last one
    bool _hasAnswered = false;  // ever
};

}  // namespace aulivo
