#pragma once

#include "data/ComponentModel.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

/// Sends the own answer to the present poll, once. Who wants another one clears the first. Dispatches
/// QuickEnquetePanelModelEvents and LiveQuickEnqueteSendAnswerErrorEvents.
class LiveQuickEnquetePanelModel final : public Singleton<LiveQuickEnquetePanelModel, ComponentModel> {
public:
    using Singleton::Singleton;

    void sendAnswer(const QString& answer);  ///< nothing for hosts
    static void clearAnswerData();

    void destroy() override;
};

}  // namespace aulivo
