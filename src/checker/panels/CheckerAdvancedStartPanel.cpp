/*
 * Builds four wheels from rows that pair a label with a number, and gives out the numbers of the
 * chosen rows. The picker is made once; when the room for it changes, it gets a new width and its
 * old choice back.
 */
#include "checker/panels/CheckerAdvancedStartPanel.h"

#include "app/Text.h"
#include "checker/panels/CheckerPanelEvent.h"
#include "runtime/value/Numbers.h"
#include "skins/SkinConst.h"
#include "ui/QZLabelPicker.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {
namespace {

double pickerWidth()
{
    return QZMobileUtil::optimizeSize(520);
}

Value row(const QString& label, double value)
{
    return Value::record({{"label", label}, {"value", value}});
}

Value bandwidths()
{
    Value rows = Value::list();
    for (const int kbitPerSecond : {128, 256, 512, 1024})
        rows.append(row(QString::number(kbitPerSecond) + u"kbps"_s, kbitPerSecond));
    return rows;
}

Value buffers()
{
    Value rows = Value::list();
    // Counted in whole tenths, so that rounding errors don't add up: 3 gives 0.3sec and 50 gives
    // 5.0sec.
    for (int tenths = 3; tenths <= 50; ++tenths)
        rows.append(row(numbers::toFixed(tenths / 10.0, 1) + u"sec"_s, tenths / 10.0));
    return rows;
}

Value durations()
{
    Value rows = Value::list();
    for (int minutes = 1; minutes <= 30; ++minutes)
        rows.append(row(QString::number(minutes) + u"min"_s, minutes));
    return rows;
}

}  // namespace

void CheckerAdvancedStartPanel::initialize()
{
    CheckerPanel::initialize();
    const auto column = [](Text heading, const Value& rows) { return QZLabelPickerRowData{heading, rows}; };
    // The getters ask for their columns by number, so this order must stay.
    _selectPicker = make<QZLabelPicker>(std::vector{column("LABEL_BANDWITDH_CHECKER"_text, bandwidths()),
                                                    column("LABEL_LIVE_BUFFER_CHECKER"_text, buffers()),
                                                    column("LABEL_ONDEMAND_BUFFER_CHECKER"_text, buffers()),
                                                    column("LABEL_DURATION_CHECKER"_text, durations())},
                                        pickerWidth());
    // Starts at 256 kbps, a live buffer of 2.3 sec (row 20 is 3 + 20 tenths), a recording's buffer
    // of 0.3 sec and 2 minutes.
    _selectPicker->setSelectedIndices({1, 20, 0, 1});
    addPart(_selectPicker);
    addButton(SkinConst::StartButtonSkin(), CheckerPanelEvent::CLICKED_START_BUTTON);
}

Value CheckerAdvancedStartPanel::selected(std::size_t column) const
{
    return _selectPicker->selectedItems().at(column)["value"];
}

void CheckerAdvancedStartPanel::fitParts()
{
    const double fitting = std::min(pickerWidth(), textWidth());
    if (_selectPicker->width() == fitting)
        return;
    // Read before the width changes, since the new wheels have to be given the choice again.
    const auto selection = _selectPicker->selectedIndices();
    _selectPicker->setWidth(fitting);  // makes new wheels
    _selectPicker->setSelectedIndices(selection);
}

}  // namespace aulivo
