#pragma once

class QObject;
class QString;

namespace aulivo::testing {

// What Qt tells a window of an input method

void compose(QObject& window, const QString& word);    ///< as it stands so far; empty: no longer
void enterWord(QObject& window, const QString& word);  ///< once it is done
/// Of a key whose press the input method has kept.
void releaseKey(QObject& window, int key);

}  // namespace aulivo::testing
