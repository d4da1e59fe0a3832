#pragma once

#include "runtime/display/Node.h"

namespace aulivo {

/// One thing that somebody drew on a page: a line, a shape, a text.
class IWhitebordDataRender : public Node {
public:
    virtual void clear() = 0;  ///< takes back what was drawn, not the place
};

}  // namespace aulivo
