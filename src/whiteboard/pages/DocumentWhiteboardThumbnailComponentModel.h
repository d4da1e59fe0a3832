#pragma once

#include "whiteboard/pages/WhiteboardThumbnailComponentModel.h"

namespace aulivo {

/// The pages of a stored document.
class DocumentWhiteboardThumbnailComponentModel final : public WhiteboardThumbnailComponentModel {
public:
    using WhiteboardThumbnailComponentModel::WhiteboardThumbnailComponentModel;

    void changeCurrentPageIndex(int index) override;  ///< and has the next page's picture fetched
};

}  // namespace aulivo
