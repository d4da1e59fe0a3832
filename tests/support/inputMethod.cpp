/*
 * Plays the input method's part for a window by sending it Qt events, whose handlers have run by
 * the time that a call returns.
 */
#include "support/inputMethod.h"

#include <QCoreApplication>
#include <QInputMethodEvent>
#include <QKeyEvent>

namespace aulivo::testing {

void compose(QObject& window, const QString& word)
{
    // No commit string: nothing is entered yet.
    QInputMethodEvent event(word, {});
    QCoreApplication::sendEvent(&window, &event);
}

void enterWord(QObject& window, const QString& word)
{
    QInputMethodEvent event;
    event.setCommitString(word);
    QCoreApplication::sendEvent(&window, &event);
}

void releaseKey(QObject& window, int key)
{
    QKeyEvent event(QEvent::KeyRelease, key, Qt::NoModifier);
    QCoreApplication::sendEvent(&window, &event);
}

}  // namespace aulivo::testing
