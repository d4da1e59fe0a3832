#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// Something that somebody did on the whiteboard. Each kind of action has a record of its own.
class WhiteboardEventData : public Object {
public:
    static constexpr double ALMIGHTY = -1;  ///< nobody in particular

    double id = ALMIGHTY;  ///< of the author on the whiteboard server

protected:
    /// A record whose author is the one that the message names.
    template <class T>
    [[nodiscard]] static std::shared_ptr<T> by(const Value& message)
    {
        auto data = make<T>();
        data->id = message["uid"].toNumber();
        return data;
    }
};

}  // namespace aulivo
