#pragma once

#include "runtime/kit/FaceSkin.h"
#include "runtime/kit/PickerColumn.h"

namespace aulivo {

/// One of several rows is picked in each of its columns. Its items are the columns, each a list of rows.
/// Closed it shows the picked rows. A tap opens it, and its columns turn under the finger; a tap on a picked row, or
/// anywhere else, closes it.
class Picker : public DataComponent {
public:
    static inline const QString opened = QStringLiteral("open");
    static inline const QString select = QStringLiteral("select");  ///< the user has picked another row
    static inline const QString closed = QStringLiteral("close");

    Picker(double rowHeight, List::CellClass cellClass);

    /// How much of the columns shows while the picker is open. They reach beyond it at its top and bottom; its own size
    /// stays.
    void setOpenHeight(double height);
    [[nodiscard]] bool isOpen() const { return _isOpen; }
    void setOpen(bool open);

    [[nodiscard]] std::vector<int> selectedIndices() const;  ///< one for each column; -1 for one without rows
    void setSelectedIndices(const std::vector<int>& indices);
    [[nodiscard]] std::vector<Value> selectedItems() const;
    void setSelectedItems(const std::vector<Value>& items);

    void destroy() override;

protected:
    void initialize() override;
    void itemsChanged(int index, int removed, int added) override;
    void draw() override;
    void onAdded() override;

private:
    [[nodiscard]] std::shared_ptr<PickerColumn> makeColumn();
    void drawSigns(double columnWidth, double shown);
    void fadeRows(QRectF above, double belowTop);
    void drawChevron(double middle, double foot, double height);
    void tapped(const PointerEvent& event);

    double _rowHeight;
    double _openHeight;
    List::CellClass _cellClass;
    std::shared_ptr<FaceSkin> _face = make<FaceSkin>(FaceSkin::Look::Field);
    std::shared_ptr<Node> _signs = make<Node>();  // lines between the columns, and what marks the picked rows
    std::vector<std::shared_ptr<PickerColumn>> _columns;
    bool _isOpen = false;
    bool _isConfirmed = false;  // by the tap under way
};

}  // namespace aulivo
