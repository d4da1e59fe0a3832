/*
 * Translates a recorded page event into the object that the whiteboard takes. The event code
 * selects the type, and the number of items, code and time included, decides whether the event is
 * accepted. Codes without a case of their own go to recordedDrawing.
 */
#include "data/recording/OndemandWhiteboardEventData.h"

#include "data/recording/RecordEventConst.h"
#include "data/recording/recordedDrawing.h"
#include "data/whiteboard/AnimationSwfStatusData.h"
#include "data/whiteboard/DragData.h"
#include "data/whiteboard/PointerDrawData.h"
#include "data/whiteboard/PointerInitData.h"
#include "data/whiteboard/ScaleData.h"

namespace aulivo {
namespace {

/// [code, time, …]
std::shared_ptr<WhiteboardEventData> recordOf(const Value& args)
{
    using Code = RecordEventConst;
    const int count = args.size();
    // Read before the code is known; in the presentation cases below, item 2 is the payload
    // instead.
    const double author = args[2].toNumber();
    const auto point = [&] { return QPointF(args[3].toNumber(), args[4].toNumber()); };

    switch (args[0].toInt32()) {
    case Code::SET_SCALE:
        // Takes per cent and factor from the same item: 150 gives 150 and 1.5.
        return count == 6 ? make<ScaleData>(author, args[3].toNumber(), args[3].toNumber() / 100) : nullptr;
    case Code::SET_DRAG_POINT: return count == 5 ? make<DragData>(author, point()) : nullptr;
    case Code::SEND_MOUSE_SHOW: return count == 4 ? make<PointerInitData>(author, args[3].truth()) : nullptr;
    case Code::SEND_MOUSE_POINT: return count == 5 ? make<PointerDrawData>(author, point()) : nullptr;
    case Code::PLAY_SWF_PRESENTATION_FROM_STEP:
    case Code::PAUSE_SWF_PRESENTATION_AT_STEP:
    case Code::PAUSE_SWF_PRESENTATION_AT_POSITION:
    case Code::PLAY_SWF_PRESENTATION_FROM_POSITION:
        // These four codes share one event type and pass item 2 on unconverted.
        return count == 3 ? make<WhiteboardEventData>(WhiteboardEventData::ALMIGHTY, args[2]) : nullptr;
    case Code::CHANGE_SWF_PRESENTATION_STATUS:
        // Unlike the other cases, this one accepts additional items.
        return count > 4 ? make<AnimationSwfStatusData>(args[3].truth(), args[4].toNumber()) : nullptr;
    // Starts at index 2, the first item after code and time.
    default: return recordedDrawing(args, 2);
    }
}

}  // namespace

OndemandWhiteboardEventData::OndemandWhiteboardEventData(const Value& args)
    : OndemandEventData(args), data(recordOf(args))
{
}

}  // namespace aulivo
