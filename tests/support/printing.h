#pragma once

#include <QString>
#include <ostream>

/// Lets failed expectations show texts as texts. Found by GoogleTest beside QString itself.
inline void PrintTo(const QString& text, std::ostream* out)
{
    *out << '"' << text.toStdString() << '"';
}
