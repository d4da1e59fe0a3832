#pragma once

#include "screens/ContentRow.h"

namespace aulivo {

/// A row of the history, with the length and the last day of a content.
class ContentsListCellRenderer final : public ContentRow {
protected:
    void initialize() override;
    void showContent() override;
    void choose(bool isDetailSkip) override;

private:
    std::shared_ptr<QZLabel> _duration;
    std::shared_ptr<QZLabel> _lastPlayDate;
};

}  // namespace aulivo
