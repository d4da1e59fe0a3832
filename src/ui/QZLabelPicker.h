#pragma once

#include "runtime/kit/Picker.h"
#include "ui/QZContainer.h"
#include "ui/QZLabelPickerRowData.h"

namespace aulivo {

/// A picker under a row of headings. It grows while it is open, and has the container that holds it lay out again.
/// Dispatches the picker's "open", "select" and "close".
class QZLabelPicker final : public QZContainer, public DataViewer {
public:
    [[nodiscard]] static double ROW_HEIGHT();

    QZLabelPicker(std::vector<QZLabelPickerRowData> rowDatas, double width);

    [[nodiscard]] const std::vector<QZLabelPickerRowData>& rowDatas() const { return _rowDatas; }
    void setRowDatas(std::vector<QZLabelPickerRowData> rowDatas);
    void setWidth(double width) override;
    void setHeight(double /*height*/) override {}  ///< the content decides

    [[nodiscard]] std::vector<int> selectedIndices() const { return _picker->selectedIndices(); }
    void setSelectedIndices(const std::vector<int>& indices) { _picker->setSelectedIndices(indices); }
    [[nodiscard]] std::vector<Value> selectedItems() const { return _picker->selectedItems(); }
    void setSelectedItems(const std::vector<Value>& items) { _picker->setSelectedItems(items); }

    [[nodiscard]] Value dataProvider() const override { return _picker->dataProvider(); }
    void replaceItemAt(const Value& item, int index) override { _picker->replaceItemAt(item, index); }

    void destroy() override;

protected:
    void initialize() override;

private:
    void rebuild();
    void buildHeadings();
    void buildPicker();
    void fit(double areaHeight);
    void passOn(Event& event);

    std::vector<QZLabelPickerRowData> _rowDatas;
    double _givenWidth;
    std::shared_ptr<QZContainer> _headings;
    std::shared_ptr<QZContainer> _area;  // around the picker, which grows into it
    std::shared_ptr<Picker> _picker;
};

}  // namespace aulivo
