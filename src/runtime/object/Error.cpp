/*
 * Stores an error's text twice, as QString and as UTF-8 for what().
 */
#include "runtime/object/Error.h"

namespace aulivo {

// _utf8 must stay declared after _message, because it reads the text moved there.
Error::Error(QString message, int id) : _message(std::move(message)), _utf8(_message.toUtf8()), _id(id) {}

}  // namespace aulivo
