/*
 * Lets the rest of the program put plain text on the clipboard.
 */
#pragma once

#include <QString>

namespace aulivo::clipboard {

void write(const QString& text);

}  // namespace aulivo::clipboard
