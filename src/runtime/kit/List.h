#pragma once

#include "runtime/kit/CellRenderer.h"
#include "runtime/kit/DataComponent.h"
#include "runtime/kit/ScrollPane.h"

namespace aulivo {

/// Rows of one height, moved by the finger when there are more than fit. Each row shows one item with a cell; there are
/// only as many cells as can be seen. A tap selects a row; a touch that moves or stops the rows does not.
/// Hears the events of its cells too.
class List : public DataComponent {
public:
    static inline const QString select = QStringLiteral("select");  ///< the user tapped a row, which is now selected

    using CellClass = std::function<std::shared_ptr<CellRenderer>()>;

    List(double rowHeight, CellClass cellClass);

    void setSelectable(bool selectable);  ///< at first on
    [[nodiscard]] int selectedIndex() const { return _selectedIndex; }
    [[nodiscard]] Value selectedItem() const { return getItemAt(_selectedIndex); }
    virtual void setSelectedIndex(int index);  ///< -1: no row; comes into sight

    void destroy() override;

protected:
    void initialize() override;
    void itemsChanged(int index, int removed, int added) override;
    void draw() override;
    void leftStage() override;

    virtual void choose(int row);                               ///< the user has tapped it
    void takeSelection(int row);                                ///< without bringing it into sight
    [[nodiscard]] virtual double endRoom() const { return 0; }  ///< free above the first and below the last row
    [[nodiscard]] double rowHeight() const { return _rowHeight; }
    [[nodiscard]] const std::shared_ptr<ScrollPane>& pane() const { return _pane; }

private:
    void fitRows();
    void setCellCount(int count);
    void showRows();
    void refreshCells();
    void reveal(int row);

    void press();
    void follow();
    void release();
    void setPressed(int row);
    [[nodiscard]] int rowUnderPointer() const;
    [[nodiscard]] QString stateOf(int row) const;

    double _rowHeight;
    CellClass _cellClass;
    std::shared_ptr<ScrollPane> _pane = make<ScrollPane>();
    std::shared_ptr<Component> _rows = make<Component>();
    std::vector<std::shared_ptr<CellRenderer>> _cells;  // a row is shown by the cell of its number, modulo their count
    bool _isSelectable = true;
    int _selectedIndex = -1;
    int _pressedIndex = -1;
};

}  // namespace aulivo
