/*
 * Turns one stored entry into the matching whiteboard event. The code in entry[0] picks the case,
 * the number of fields from firstField on must match exactly, and anything else ends in a null
 * pointer, so callers must test the result.
 */
#include "data/recording/recordedDrawing.h"

#include <limits>

#include "data/recording/RecordEventConst.h"
#include "data/whiteboard/LineDrawData.h"
#include "data/whiteboard/LineInitData.h"
#include "data/whiteboard/ShapeDrawData.h"
#include "data/whiteboard/TextDrawData.h"

namespace aulivo {

std::shared_ptr<WhiteboardEventData> recordedDrawing(const Value& entry, int firstField)
{
    using Code = RecordEventConst;
    // With firstField 2, the five elements [code, time, author, x, y] leave a count of 3, and
    // point(1) reads elements 3 and 4.
    const int count = entry.size() - firstField;
    const auto field = [&](int index) { return entry[firstField + index]; };
    const auto number = [&](int index) { return field(index).toNumber(); };
    const auto point = [&](int x) { return QPointF(number(x), number(x + 1)); };

    switch (entry[0].toInt32()) {
    case Code::ADD_INIT_POINT:  // author, x, y, colour, weight, alpha
        // The style list is packed as weight, colour, alpha, so the fields go in as 4, 3, 5 and
        // not in stored order.
        if (count == 6)
            return make<LineInitData>(number(0), Value::list({field(4), field(3), field(5)}), point(1));
        break;
    case Code::ADD_POINT:
    case Code::FIX_DRAW:  // author, x, y
        if (count == 3)
            return make<LineDrawData>(number(0), point(1));
        break;
    case Code::SET_TEXT:  // text, size, x, y, colour, width, height
        if (count == 7) {
            // A text entry has no author field; NaN equals no number, so it cannot match a real
            // author.
            constexpr double nobody = std::numeric_limits<double>::quiet_NaN();
            return make<TextDrawData>(nobody, wire::text(field(0)), number(5), number(6), point(2), number(1),
                                      number(4));
        }
        break;
    case Code::SET_MATERIAL:  // type, x, y, colour, width, height
        if (count == 6)
            return make<ShapeDrawData>(0, field(0).toInt32(), number(4), number(5), point(1), number(3));
        break;
    default: break;
    }
    return nullptr;
}

}  // namespace aulivo
