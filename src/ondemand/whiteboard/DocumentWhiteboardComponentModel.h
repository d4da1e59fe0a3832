#pragma once

#include "ondemand/whiteboard/StoredWhiteboardComponentModel.h"

namespace aulivo {

class WhiteboardLocalToolEvent;

/// Shows one page of the opened document at a time. The user may zoom and move it.
class DocumentWhiteboardComponentModel final : public StoredWhiteboardComponentModel {
public:
    using StoredWhiteboardComponentModel::StoredWhiteboardComponentModel;

    void changePage(int pageIndex);  ///< nothing happens when there is no such page

protected:
    void initialize() override;

private:
    void onLocalTool(WhiteboardLocalToolEvent& event);
};

}  // namespace aulivo
