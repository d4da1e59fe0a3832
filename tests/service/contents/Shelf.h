#pragma once

#include "service/contents/Library.h"

namespace aulivo::service {

/// What the service has for people who try the client, by public key:
///
///     recording   with everything that a recording can have
///     guarded     password "open", questionnaires, a name to be entered, a layout of its own
///     private     may not be played
///     broken      its data can't be read
///     document    twelve pages in two books
namespace shelf {

void fill(Library& library);

}  // namespace shelf

}  // namespace aulivo::service
