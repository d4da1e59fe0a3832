/*
 * Replaces the content of the system clipboard with plain text, through Qt.
 */
#include "runtime/platform/Clipboard.h"

#include <QClipboard>
#include <QGuiApplication>

namespace aulivo::clipboard {

void write(const QString& text)
{
    QGuiApplication::clipboard()->setText(text);
}

}  // namespace aulivo::clipboard
