#pragma once

#include "data/wire.h"

namespace aulivo {

/// A notice from the hosts to everybody.
class MessageData final : public Object {
public:
    static std::shared_ptr<MessageData> create(const Value& data)  ///< none without a record
    {
        if (!data.isRecord())
            return nullptr;
        auto notice = make<MessageData>();
        notice->message = wire::text(data["mess"]);
        notice->url = wire::text(data["url"]);
        return notice;
    }

    QString message;
    QString url;  ///< opened once the notice has been read; may be empty
};

}  // namespace aulivo
