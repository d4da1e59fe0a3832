#pragma once

#include "data/wire.h"

namespace aulivo {

/// Whether an external encoder got the name that a host chose.
class FMLESetScreenNameResult final : public Object {
public:
    static std::shared_ptr<FMLESetScreenNameResult> create(const Value& list)  ///< none for an empty list
    {
        if (list.items().empty())
            return nullptr;
        auto result = make<FMLESetScreenNameResult>();
        result->success = list[0].truth();
        result->fmleId = wire::text(list[1]);
        result->screenName = wire::text(list[2]);
        return result;
    }

    bool success = false;
    QString fmleId;
    QString screenName;
};

}  // namespace aulivo
