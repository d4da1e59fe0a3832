#pragma once

#include "app/localData/LocalContentData.h"
#include "runtime/event/Event.h"

namespace aulivo {

/// A tap on a row of the history: on its title, or on the button that skips the description.
class ContentsListClickEvent final : public Event {
public:
    static inline const QString CLICK = QStringLiteral("contentsListClick");

    ContentsListClickEvent(const QString& type, std::shared_ptr<LocalContentData> rowData, bool isDetailSkip,
                           bool bubbles = false, bool cancelable = false)
        : Event(type, {}, bubbles, cancelable), _rowData(std::move(rowData)), _isDetailSkip(isDetailSkip)
    {
    }

    [[nodiscard]] const std::shared_ptr<LocalContentData>& rowData() const { return _rowData; }
    [[nodiscard]] bool isDetailSkip() const { return _isDetailSkip; }
    [[nodiscard]] std::shared_ptr<Event> clone() const override
    {
        return make<ContentsListClickEvent>(type(), _rowData, _isDetailSkip, bubbles(), cancelable());
    }

private:
    std::shared_ptr<LocalContentData> _rowData;
    bool _isDetailSkip;
};

}  // namespace aulivo
