#pragma once

#include "screens/ContentRow.h"

namespace aulivo {

/// A row of the account's contents, with its period. It takes taps while the content is open.
class QidContentsListCellRenderer final : public ContentRow {
protected:
    void initialize() override;
    void showContent() override;
    void choose(bool isDetailSkip) override;

private:
    std::shared_ptr<QZLabel> _duration;
};

}  // namespace aulivo
