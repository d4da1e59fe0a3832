#pragma once

#include "runtime/value/Value.h"

namespace aulivo {

/// How items are put into lists and pickers, and changed there. What a viewer does not offer has no effect.
class DataViewer {
public:
    virtual ~DataViewer() = default;

    [[nodiscard]] virtual Value dataProvider() const = 0;  ///< a list of all items
    virtual void setDataProvider(const Value& /*items*/) {}
    [[nodiscard]] virtual Value getItemAt(int /*index*/) const { return nullptr; }

    virtual void addItem(const Value& /*item*/) {}
    virtual void addItemAt(const Value& /*item*/, int /*index*/) {}
    virtual void addItemsAt(const Value& /*items*/, int /*index*/) {}
    virtual void replaceItem(const Value& /*item*/, const Value& /*former*/) {}
    virtual void replaceItemAt(const Value& /*item*/, int /*index*/) {}
    virtual void removeItem(const Value& /*item*/) {}
    virtual void removeItemAt(int /*index*/) {}
    virtual void removeAll() {}

    // For items whose contents have changed
    virtual void updateItem(const Value& /*item*/) {}
    virtual void updateItemAt(int /*index*/) {}
    virtual void updateItemsAt(int /*index*/, int /*count*/) {}
};

}  // namespace aulivo
