#pragma once

#include "account/contents/QidContentsData.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// A tap on a row of the account's contents: on its title, or on the button that skips the description.
class QidListClickEvent final : public EventClass<QidListClickEvent> {
public:
    static inline const QString CLICK = QStringLiteral("rowDataClick");

    QidListClickEvent(std::shared_ptr<QidContentsData> rowData, bool isDetailSkip)
        : EventClass(CLICK, {}, true), _rowData(std::move(rowData)), _isDetailSkip(isDetailSkip)
    {
    }

    [[nodiscard]] const std::shared_ptr<QidContentsData>& rowData() const { return _rowData; }
    [[nodiscard]] bool isDetailSkip() const { return _isDetailSkip; }

private:
    std::shared_ptr<QidContentsData> _rowData;
    bool _isDetailSkip;
};

}  // namespace aulivo
