#pragma once

#include "checker/panels/CheckerPanel.h"

namespace aulivo {

class QZLabelPicker;

/// What a check shall measure, on four wheels. Every check takes its settings from here.
class CheckerAdvancedStartPanel final : public CheckerPanel {
public:
    [[nodiscard]] int selectedBandwidth() const { return selected(0).toInt32(); }           ///< kbit per second
    [[nodiscard]] double selectedLiveBuffer() const { return selected(1).toNumber(); }      ///< seconds
    [[nodiscard]] double selectedOndemandBuffer() const { return selected(2).toNumber(); }  ///< seconds
    [[nodiscard]] int selectedMinDuration() const { return selected(3).toInt32(); }

protected:
    void initialize() override;
    void fitParts() override;

private:
    [[nodiscard]] Value selected(std::size_t column) const;

    std::shared_ptr<QZLabelPicker> _selectPicker;
};

}  // namespace aulivo
