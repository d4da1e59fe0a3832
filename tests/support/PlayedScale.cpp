/*
 * Sets Qt's global scale factor while it lives, then 1, whatever stood before.
 */
#include "support/PlayedScale.h"

#include <private/qhighdpiscaling_p.h>

namespace aulivo::testing {

PlayedScale::PlayedScale(double scale)
{
    QHighDpiScaling::setGlobalFactor(scale);
}

PlayedScale::~PlayedScale()
{
    QHighDpiScaling::setGlobalFactor(1);
}

}  // namespace aulivo::testing
