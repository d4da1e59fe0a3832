#pragma once

#include "data/whiteboard/BookFixData.h"
#include "runtime/object/Singleton.h"
#include "whiteboard/pages/WhiteboardThumbnailPageData.h"

namespace aulivo {

/// The document that has been read last.
class DocumentData final : public Singleton<DocumentData> {
public:
    using Singleton::Singleton;

    void init() { forget(); }  ///< the next user gets an empty one

    std::vector<std::shared_ptr<WhiteboardThumbnailPageData>> documentData;  ///< its pages
    std::vector<BookFixData> bookData;
};

}  // namespace aulivo
