#pragma once

#include <QHash>
#include <QString>

namespace aulivo {

/// An invocation URL taken apart: the scheme, "://", the type, "?" and pairs of key and value.
struct Invocation {
    /// Decodes the text first: an escaped separator separates.
    [[nodiscard]] static Invocation parse(const QString& text);

    QString type;  ///< empty unless it is one of InvokeType, with a gateway that can be called
    QString amfUrl;
    QString sessionKey;
    bool autorun = false;
};

}  // namespace aulivo
