#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// Something that somebody did on the whiteboard. Each kind of action has a record of its own, made of plain values by
/// its constructor or of a server's message by `create`; where one number says it all, this class is the record.
class WhiteboardEventData : public Object {
public:
    static constexpr double ALMIGHTY = -1;  ///< nobody in particular

    explicit WhiteboardEventData(double id = ALMIGHTY, Value value = {}) : id(id), value(std::move(value)) {}

    double id;  ///< of the author on the whiteboard server
    Value value;

protected:
    /// A record whose author is the one that the message names.
    template <class T, class... Values>
    [[nodiscard]] static std::shared_ptr<T> by(const Value& message, Values&&... values)
    {
        return make<T>(message["uid"].toNumber(), std::forward<Values>(values)...);
    }
};

}  // namespace aulivo
