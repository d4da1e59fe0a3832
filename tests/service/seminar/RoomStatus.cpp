/*
 * Keeps one list of values by place, which clients ask for with getRoomStatus and get anew after
 * each set(). Names serve only on this side: placeOf() turns them into the index that the table
 * gives them. Stored values lie in _places, computed ones in _computed, and toList() lays the
 * second over the first.
 */
#include "service/seminar/RoomStatus.h"

#include <QDateTime>

#include "runtime/encoding/Json.h"
#include "runtime/object/Error.h"

namespace aulivo::service {
namespace {

/// The places of the list that clients get, with what they hold at first. Scripts don't set those without a value.
const std::pair<QString, QString> places[] = {
    {"chat", "true"},
    {"permission to speak", "true"},
    {"social stream", "false"},
    {"recording", "false"},
    {"poll result", "false"},
    {"private chat", "false"},
    {"", ""},
    {"audience count", "true"},
    {"layout", "0"},
    {"printing", "true"},
    {"links", "true"},
    {"questionnaire", "\"\""},
    {"encoder", "\"\""},
    {"absence of the presenter", "false"},
    {"conversion", "false"},
    {"movie", ""},
    {"time", ""},
    {"audio mode", "false"},
    {"silence of the presenter", "false"},
    {"avatar", R"({"type": 1, "image": ""})"},
};

// Scripts may write on and off, which are no JSON: "the recording is on" gives true, "the layout
// is 2" gives 2.
Value read(const QString& value)
{
    if (value == u"on" || value == u"off")
        return value == u"on";
    return json::parse(value);
}

}  // namespace

RoomStatus::RoomStatus(Center& center, Script& script) : _center(center), _places(Value::list())
{
    for (const auto& [name, value] : places) {
        // An empty text becomes null but still takes its place, as the list carries no names and a
        // gap would shift all that follows.
        _places.append(value.isEmpty() ? Value(nullptr) : json::parse(value));
        if (!value.isEmpty())
            script.teach(u"the "_s + name + u" is VALUE"_s,
                         [this, name = name](const auto& words) { set(name, read(words[0])); });
    }
    compute("time", [] {
        const auto now = QDateTime::fromMSecsSinceEpoch(static_cast<qint64>(Schedule::instance().epochMs()));
        return now.toString("hh:mm:ss yyyy/MM/dd");
    });
    center.setAnswer("getRoomStatus", [this](const auto&, const auto&) { return toList(); });
}

void RoomStatus::set(const QString& what, const Value& value)
{
    _places.set(placeOf(what), value);
    _center.broadcast("onChangeRoomStatus", toList());
}

void RoomStatus::compute(const QString& what, std::function<Value()> value)
{
    // From here on the function hides what set() stores at this place from clients, though get()
    // still reads the stored value.
    _computed[placeOf(what)] = std::move(value);
}

Value RoomStatus::toList() const
{
    // A deep copy, so that computed values don't end up in _places.
    auto list = _places.deepCopy();
    for (const auto& [place, value] : _computed)
        list.set(place, value());
    return list;
}

int RoomStatus::placeOf(const QString& what)
{
    const auto* place = std::ranges::find(places, what, [](const auto& each) { return each.first; });
    if (place == std::end(places))
        throw Error(u"The room has no "_s + what);
    return static_cast<int>(place - std::begin(places));
}

}  // namespace aulivo::service
