#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// A host may not become the presenter: told to the one who asked, and to the one who refused.
class LiveRejectRequestPresenterEvent final : public EventClass<LiveRejectRequestPresenterEvent> {
public:
    static inline const QString DID_NOTICE_REJECT_REQUEST_PRESENTER = u"didNoticeRejectRequestPresenter"_s;
    static inline const QString DID_SUCCESS_REJECT_REQUEST_PRESENTER = u"didSuccessRejectRequestPresenter"_s;

    explicit LiveRejectRequestPresenterEvent(const QString& type) : EventClass(type) {}
};

}  // namespace aulivo
