/*
 * Reports the outcome of renaming an encoder, choosing its own type from the result so that type
 * and result can't disagree.
 */
#pragma once

#include "data/video/FMLESetScreenNameResult.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// An external encoder has got its new name, or was refused it.
class FMLESetScreenNameResultEvent final : public EventClass<FMLESetScreenNameResultEvent> {
public:
    static inline const QString DID_SUCCESS_SET_FMLE_SCREEN_NAME = u"didSuccessSetFmleScreenName"_s;
    static inline const QString DID_FAIL_SET_FMLE_SCREEN_NAME = u"didFailSetFmleScreenName"_s;

    // The result must not be null, as it is read at once to choose the type. It is shared, which
    // keeps the references returned below valid while the event lives.
    explicit FMLESetScreenNameResultEvent(const std::shared_ptr<FMLESetScreenNameResult>& result)
        : EventClass(result->success ? DID_SUCCESS_SET_FMLE_SCREEN_NAME : DID_FAIL_SET_FMLE_SCREEN_NAME),
          _result(result)
    {
    }

    [[nodiscard]] const QString& fmleId() const { return _result->fmleId; }
    [[nodiscard]] const QString& screenName() const { return _result->screenName; }

private:
    std::shared_ptr<FMLESetScreenNameResult> _result;
};

}  // namespace aulivo
