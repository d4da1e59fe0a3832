#pragma once

namespace aulivo {

class LocalMicrophone {
public:
    static bool canEchoCancel() { return false; }
};

}  // namespace aulivo
