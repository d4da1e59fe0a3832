#pragma once

#include <QString>
#include <functional>

class QInputMethodEvent;

namespace aulivo {

/// The word that an input method is composing in the focused field. Once the user turns to something else it counts as
/// it stands. Some input methods then forget it, others hand it over all the same, at once or a moment later, wherever
/// the user types by then.
class Composing {
public:
    /// With each event of the input method. False for what has been typed already.
    bool goOn(const QInputMethodEvent& event);
    void end(const std::function<void(QInputMethodEvent&)>& typeIntoField);

private:
    QString _word;
    QString _typed;  // the word before
    double _typedAt = 0;
    bool _isEnding = false;
};

}  // namespace aulivo
