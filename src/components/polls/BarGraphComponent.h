#pragma once

#include <span>

#include "data/polls/QuickEnqueteGraphData.h"
#include "ui/QZContainer.h"

namespace aulivo {

class QZLabel;

/// The results of a poll as upright bars, one for each answer that somebody has given. They stand in as many rows as
/// their labels need, which make its height.
class BarGraphComponent final : public QZContainer {
public:
    using Source = std::vector<QuickEnqueteGraphData::Bar>;

    void setSource(const Source& source);  ///< in the order of the bars
    void setShowPointValue(bool show);     ///< how many gave an answer, below their share

    void layout() override;

protected:
    void initialize() override;

private:
    struct BarGraph {
        double share = 0;  ///< of the highest
        QRgb colour = 0;
        std::shared_ptr<QZLabel> pointLabel;
        std::shared_ptr<QZLabel> answerLabel;
    };

    void rebuild();
    void drawRow(std::span<const BarGraph> bars, double slot, double top);
    [[nodiscard]] QString getValueText(int count, double total) const;

    Source _source;
    bool _showPointValue = false;
    std::shared_ptr<Component> _drawing;
    std::vector<BarGraph> _bars;
};

}  // namespace aulivo
