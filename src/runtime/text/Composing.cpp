/*
 * Types the unfinished word into its field when the user leaves it, and drops the same word if the
 * input method delivers it again. `end` notes word and time, against which `goOn` checks later
 * events.
 */
#include "runtime/text/Composing.h"

#include <QGuiApplication>
#include <QInputMethodEvent>
#include <QScopedValueRollback>

#include "runtime/time/Clock.h"

namespace aulivo {

bool Composing::goOn(const QInputMethodEvent& event)
{
    constexpr double lateMs = 500;  // nobody reaches another field and types there any sooner
    // A word typed at 1000 ms is dropped when it comes again at 1400, but accepted at 1500.
    const bool isRepeated = !_typed.isEmpty() && event.commitString() == _typed && event.preeditString().isEmpty() &&
                            clock::now() < _typedAt + lateMs;
    if (_isEnding || isRepeated)
        return false;
    _word = event.preeditString();
    if (!_word.isEmpty())
        _typed.clear();  // what comes from now on is new
    return true;
}

void Composing::end(const std::function<void(QInputMethodEvent&)>& typeIntoField)
{
    // Holds through `reset` as well, so that events sent back meanwhile are refused by `goOn`.
    const QScopedValueRollback isEnding(_isEnding, true);
    if (!_word.isEmpty()) {
        _typed = std::exchange(_word, {});
        _typedAt = clock::now();
        QInputMethodEvent typed;
        typed.setCommitString(_typed);
        typeIntoField(typed);
    }
    QGuiApplication::inputMethod()->reset();
}

}  // namespace aulivo
