#pragma once

#include "runtime/kit/List.h"

namespace aulivo {

/// Rows that turn like a wheel: the one in the middle is selected. A tap brings another one there.
/// Dispatches "select" when it has come to rest on another row than before.
class PickerColumn final : public List {
public:
    static inline const QString confirm = QStringLiteral("confirm");  ///< the selected row was tapped

    using List::List;

    void setSize(double width, double height) override;
    void setSelectedIndex(int index) override;  ///< there is always one, unless there are no rows

protected:
    void initialize() override;
    void itemsChanged(int index, int removed, int added) override;
    void choose(int row) override;
    [[nodiscard]] double endRoom() const override { return (height() - rowHeight()) / 2; }

private:
    void turn();
    void rest();

    int _reported = 0;
};

}  // namespace aulivo
