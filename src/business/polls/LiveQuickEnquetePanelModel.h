#pragma once

#include "business/LiveRoomModel.h"

namespace aulivo {

/// Sends the own answer to the present poll, once. Who wants another one clears the first. Dispatches
/// QuickEnquetePanelModelEvents and LiveQuickEnqueteSendAnswerErrorEvents.
class LiveQuickEnquetePanelModel final : public LiveRoomModel<LiveQuickEnquetePanelModel> {
public:
    using LiveRoomModel::LiveRoomModel;

    void sendAnswer(const QString& answer);  ///< nothing for hosts
    static void clearAnswerData();
};

}  // namespace aulivo
