#pragma once

namespace aulivo {

/// The two binary forms of values on the wire.
enum class AmfVersion { Amf0 = 0, Amf3 = 3 };

}  // namespace aulivo
