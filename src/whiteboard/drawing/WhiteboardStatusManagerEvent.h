/*
 * Tells listeners which part of the shared state changes, by its type, and the value as a plain
 * int. The sender picks one of the names below; what the number means, be it a mode, an index, a
 * length or a colour, depends on that name.
 */
#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// Something of the whiteboard's state has changed.
class WhiteboardStatusManagerEvent final : public EventClass<WhiteboardStatusManagerEvent> {
public:
    static inline const QString DID_CHANGE_SYNC_MODE = u"didChangeSyncMode"_s;
    static inline const QString DID_CHANGE_PAGE_INDEX = u"didChangePageIndex"_s;
    static inline const QString DID_CHANGE_TOTAL_PAGE_LENGTH = u"didChangeTotalPageLength"_s;
    static inline const QString WILL_CHANGE_SELECTED_TOOL = u"willChangeSelectedTool"_s;  ///< with the wish as it came
    static inline const QString DID_CHANGE_SELECTED_TOOL = u"didChangeSelectedTool"_s;
    // The value is the `QRgb` cast to int, possibly negative; cast it back before use.
    static inline const QString DID_CHANGE_TOOL_COLOR = u"didChangeToolColor"_s;
    static inline const QString DID_CHANGE_TOOL_SIZE = u"didChangeToolSize"_s;
    static inline const QString DID_CHANGE_TOOL_TYPE = u"didChangeToolType"_s;

    WhiteboardStatusManagerEvent(const QString& type, int value) : EventClass(type), _value(value) {}

    [[nodiscard]] int value() const { return _value; }  ///< the new one

private:
    int _value;
};

}  // namespace aulivo
