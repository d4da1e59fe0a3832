#pragma once

#include "runtime/event/ErrorEvent.h"

namespace aulivo {

/// An external encoder, or the server that manages them, doesn't do what it should.
class FMLEProxyErrorEvent final : public EventClass<FMLEProxyErrorEvent, ErrorEvent> {
public:
    static inline const QString DID_FAILED_CONNECTION_TO_FMLE_MANAGER = u"didFailedConnectionToFMLEManager"_s;
    static inline const QString DID_NOT_FOUND_CONNECTION_FROM_SPECIFIED_FMLE =
        u"didNotFoundConnectionFromSpecifiedFMLE"_s;
    static inline const QString DID_ERROR_ALREADY_PUBLISHING_FROM_SPECIFIED_FMLE =
        u"didErrorAlreadyPublishingFromSpecifiedFMLE"_s;
    static inline const QString DID_FAILED_CONNECTION_FROM_SPECIFIED_FMLE = u"didFailedConnectionFromSpecifiedFMLE"_s;
    static inline const QString DID_FAILED_UNPUBLISH_SPECIFIED_FMLE = u"didFailedUnpublishSpecifiedFMLE"_s;
    static inline const QString DID_ERROR_PUBLISHING_FROM_SPECIFIED_FMLE = u"didErrorPublishingFromSpecifiedFMLE"_s;

    explicit FMLEProxyErrorEvent(const QString& type, Value info = nullptr)
        : EventClass(type, {}), _info(std::move(info))
    {
    }

    [[nodiscard]] const Value& info() const { return _info; }  ///< what the encoder says; null for nothing

private:
    Value _info;
};

}  // namespace aulivo
