#pragma once

#include "runtime/kit/Component.h"
#include "runtime/kit/DataViewer.h"

namespace aulivo {

/// A component that shows items. Indices outside the items are left alone, those of new items are drawn in.
class DataComponent : public Component, public DataViewer {
public:
    [[nodiscard]] int itemCount() const { return static_cast<int>(_items.size()); }
    [[nodiscard]] int indexOf(const Value& item) const;  ///< -1: not here

    [[nodiscard]] Value dataProvider() const override { return Value::list(_items); }
    void setDataProvider(const Value& items) override;
    [[nodiscard]] Value getItemAt(int index) const override;  ///< missing outside the items

    void addItem(const Value& item) override { addItemAt(item, itemCount()); }
    void addItemAt(const Value& item, int index) override { splice(index, 0, {&item, 1}); }
    void addItemsAt(const Value& items, int index) override { splice(index, 0, items.items()); }
    void replaceItem(const Value& item, const Value& former) override { replaceItemAt(item, indexOf(former)); }
    void replaceItemAt(const Value& item, int index) override;
    void removeItem(const Value& item) override { removeItemAt(indexOf(item)); }
    void removeItemAt(int index) override;
    void removeAll() override { splice(0, itemCount(), {}); }
    void updateItem(const Value& item) override { updateItemAt(indexOf(item)); }
    void updateItemAt(int index) override { updateItemsAt(index, 1); }
    void updateItemsAt(int index, int count) override;

protected:
    /// From this index on, so many items were replaced by so many others.
    virtual void itemsChanged(int index, int removed, int added) = 0;

private:
    [[nodiscard]] bool has(int index) const { return index >= 0 && index < itemCount(); }
    void splice(int index, int removed, std::span<const Value> added);

    std::vector<Value> _items;
};

}  // namespace aulivo
