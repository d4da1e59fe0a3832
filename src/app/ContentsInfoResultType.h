#pragma once

namespace aulivo {

/// What the gateway says to a key or a content that is to be opened.
struct ContentsInfoResultType {
    enum Code : int {
        SUCCESS = 0,  ///< an invocation URL comes with it
        BEFORE = 1,
        AFTER = 2,
        NOT_EXIST = 3,
        IP_RESTRICT = 4,
        CAPACITY_OVER = 5,
    };
};

}  // namespace aulivo
