/*
 * Renders a notification as one line, with its name as text and as number, so an unknown name can
 * still be told.
 */
#include "core/Notification.h"

#include "core/Utils.h"

namespace aulivo {

QString Notification::nameAsString() const
{
    return Utils::externName(name).value_or(QString());
}

QString Notification::toString() const
{
    return QStringLiteral("[Notification] name: %1(%2) / object: %3 / userInfo: %4")
        .arg(nameAsString(), QString::number(name), object.toText(), userInfo.toText());
}

}  // namespace aulivo
