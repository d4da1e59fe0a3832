#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// News of the list of pages.
class WhiteboardThumbnailComponentModelEvent final : public EventClass<WhiteboardThumbnailComponentModelEvent> {
public:
    static inline const QString RENEW_BOOK_DATA = u"renewBookData"_s;  ///< the books or their pages have changed
    /// A WhiteboardHighQualityThumbnailView; nothing after the last page.
    static inline const QString DID_CREATE_NEXT_PAGE_THUMBNAIL = u"didCreateNextPageThumbnail"_s;

    using EventClass::EventClass;
};

}  // namespace aulivo
