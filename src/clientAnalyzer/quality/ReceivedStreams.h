#pragma once

#include "core/Provided.h"
#include "runtime/media/streams/PlayStream.h"

namespace aulivo {

/// What the user sees and hears of the seminar, as far as its quality is measured. The models above provide it.
class ReceivedStreams : public Provided<ReceivedStreams> {
public:
    struct Received {
        std::shared_ptr<PlayStream> stream;  ///< none: nothing plays
        bool audio = false;                  ///< what of it is received
        bool video = false;
    };

    [[nodiscard]] virtual Received presenter() const { return {}; }
    [[nodiscard]] virtual Received speaker() const { return {}; }
    [[nodiscard]] virtual Received movie() const { return {}; }
    [[nodiscard]] virtual Received sharing() const { return {}; }
};

}  // namespace aulivo
