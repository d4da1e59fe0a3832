/*
 * Accepts an entry when its SHA-1 equals the stored hash, and refuses it otherwise.
 */
#include "screens/LiveEnterPasswordContent.h"

#include "runtime/encoding/Digest.h"

namespace aulivo {

void LiveEnterPasswordContent::check(const QString& entry)
{
    if (digest::sha1(entry) == _password)
        dispatchEvent(COMPLETE);
    else
        refuse();
}

}  // namespace aulivo
