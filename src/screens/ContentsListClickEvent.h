#pragma once

#include "app/localData/LocalContentData.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// A tap on a row of the history: on its title, or on the button that skips the description.
class ContentsListClickEvent final : public EventClass<ContentsListClickEvent> {
public:
    static inline const QString CLICK = QStringLiteral("contentsListClick");

    ContentsListClickEvent(const QString& type, std::shared_ptr<LocalContentData> rowData, bool isDetailSkip,
                           bool bubbles = false, bool cancelable = false)
        : EventClass(type, {}, bubbles, cancelable), _rowData(std::move(rowData)), _isDetailSkip(isDetailSkip)
    {
    }

    [[nodiscard]] const std::shared_ptr<LocalContentData>& rowData() const { return _rowData; }
    [[nodiscard]] bool isDetailSkip() const { return _isDetailSkip; }

private:
    std::shared_ptr<LocalContentData> _rowData;
    bool _isDetailSkip;
};

}  // namespace aulivo
