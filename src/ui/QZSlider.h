#pragma once

#include "runtime/kit/Slider.h"

namespace aulivo {

/// The client's slider. A touch on its filled part moves the thumb like one on the empty part.
class QZSlider : public Slider {};

}  // namespace aulivo
