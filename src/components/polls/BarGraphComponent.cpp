/*
 * Turns answer counts into a painted chart. Either setter stores its value and calls rebuild,
 * which replaces the labels and ends in layout, and layout picks the rows and paints them. The
 * labels are children of the component, while bars and ground lines go into one drawing that is
 * cleared before each pass. Bar heights are relative to the highest count, the printed percentages
 * to the sum of the counts.
 */
#include "components/polls/BarGraphComponent.h"

#include "components/polls/GraphColorData.h"
#include "runtime/value/Numbers.h"
#include "ui/QZLabel.h"
#include "ui/QZMobileUtil.h"
#include "ui/parts.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

namespace {

double rowHeight()
{
    return optimizeSize(120);
}

}  // namespace

void BarGraphComponent::initialize()
{
    QZContainer::initialize();
    setBackgroundColors({0xFFFFFF});
    setBackgroundBorder(1, 0x999999);
    setBackgroundVisible(false);
    _drawing = make<Component>();
    _drawing->containment = Containment::Uncontained;
    _drawing->setFilters({parts::shadow()});
    addChild(_drawing);
}

void BarGraphComponent::setSource(const Source& source)
{
    _source = source;
    rebuild();
}

void BarGraphComponent::setShowPointValue(bool show)
{
    _showPointValue = show;
    rebuild();
}

void BarGraphComponent::rebuild()
{
    for (const BarGraph& bar : _bars) {
        removeChild(bar.pointLabel.get());
        removeChild(bar.answerLabel.get());
    }
    _bars.clear();

    double total = 0;  // more than an int holds, if a server says so
    int highest = 0;
    for (const auto& [answer, count] : _source) {
        total += count;
        highest = std::max(highest, count);
    }
    const TextFormat format = QZMobileUtil::boldText(12, 0x000000, TextFormat::Align::Center);
    for (const auto& [answer, count] : _source) {
        // A count of zero gets no bar, so the division by the highest count is reached only when
        // that is at least 1.
        if (count > 0)
            _bars.push_back({.share = static_cast<double>(count) / highest,
                             .colour = GraphColorData::getColor(answer),
                             .pointLabel = parts::addLabel(*this, format, getValueText(count, total)),
                             .answerLabel = parts::addLabel(*this, format, answer)});
    }
    setBackgroundVisible(!_bars.empty());
    layout();
}

QString BarGraphComponent::getValueText(int count, double total) const
{
    // For 1 of 3 this gives 33.3%. Each share is rounded by itself, so three such answers add up
    // to 99.9%.
    const double percentage = count / total * 1000 / 10;
    const QString share = numbers::toText(numbers::toFixed(percentage, 1).toDouble()) + u'%';
    return _showPointValue ? share + u"\n(%1point%2)"_s.arg(count).arg(count > 1 ? u"s"_s : QString()) : share;
}

void BarGraphComponent::layout()
{
    QZContainer::layout();
    if (!_drawing)
        return;
    _drawing->graphics().clear();
    if (_bars.empty())
        return;
    double widest = 0;
    for (const BarGraph& bar : _bars)
        widest = std::max(widest, bar.pointLabel->width());
    // A row of n bars is divided into n + 1 slots, hence the minus 1: at a width of 300 and a
    // widest label of 60, four bars fit, their middles 60 apart.
    const std::size_t most = std::max(1, static_cast<int>(width() / widest) - 1);
    const std::size_t rows = (_bars.size() + most - 1) / most;
    // Spreads the bars evenly instead of filling the first row: 5 bars with room for 4 make two
    // rows of 3 and 2, not 4 and 1.
    const std::size_t perRow = (_bars.size() + rows - 1) / rows;
    takeSize(width(), rowHeight() * static_cast<double>(rows));
    for (std::size_t row = 0; row * perRow < _bars.size(); ++row) {
        const auto rest = std::span(_bars).subspan(row * perRow);
        // A short last row keeps the slots of a full one, so its bars stand under those above.
        drawRow(rest.first(std::min(perRow, rest.size())), width() / static_cast<double>(perRow + 1),
                rowHeight() * static_cast<double>(row));
    }
}

void BarGraphComponent::drawRow(std::span<const BarGraph> bars, double slot, double top)
{
    // The first bar's labels give the heights for the whole row. The highest bar ends one label
    // height below the top, which leaves room for its point label.
    const double ground = top + rowHeight() - bars.front().answerLabel->height();
    const double plotHeight = ground - top - bars.front().pointLabel->height();
    const double barWidth = optimizeSize(20);
    double middle = slot;
    for (const BarGraph& bar : bars) {
        const double barHeight = plotHeight * bar.share;
        _drawing->graphics().beginFill(bar.colour);
        _drawing->graphics().drawRect(middle - barWidth / 2, ground - barHeight, barWidth, barHeight);
        bar.pointLabel->setPosition(middle - bar.pointLabel->width() / 2,
                                    ground - barHeight - bar.pointLabel->height());
        bar.answerLabel->setPosition(middle - bar.answerLabel->width() / 2, ground);
        middle += slot;
    }
    const double inset = optimizeSize(10);
    _drawing->graphics().beginFill(0x999999);
    _drawing->graphics().drawRect(inset, ground, width() - 2 * inset, std::max(1.0, optimizeSize(1)));
}

}  // namespace aulivo
