#include "service/seminar/RoomStatus.h"

#include <QDateTime>

#include "runtime/encoding/Json.h"
#include "runtime/object/Error.h"

namespace aulivo::service {
namespace {

/// The places of the list that clients get, with what they hold at first.
const std::pair<QString, QString> places[] = {
    {"chat", "true"},
    {"asking to speak", "true"},
    {"social stream", "false"},
    {"recording", "false"},
    {"open poll", "false"},
    {"closed chat", "false"},
    {"", "false"},
    {"audience count", "true"},
    {"layout", "0"},
    {"printing", "true"},
    {"links", "true"},
    {"questionnaire", "\"\""},
    {"encoder", "\"\""},
    {"absence of the presenter", "false"},
    {"conversion", "false"},
    {"movie", "[]"},
    {"time", "\"\""},
    {"audio mode", "false"},
    {"silence of the presenter", "false"},
    {"avatar", R"({"type": 1, "image": ""})"},
};
constexpr int timePlace = 16;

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
        _places.append(json::parse(value));
        if (!name.isEmpty())
            script.teach(u"the "_qs + name + u" is VALUE"_qs,
                         [this, name = name](const auto& words) { set(name, read(words[0])); });
    }
    center.setAnswer("getRoomStatus", [this](const auto&, const auto&) { return toList(); });
}

void RoomStatus::set(const QString& what, const Value& value)
{
    const auto* place = std::ranges::find(places, what, [](const auto& each) { return each.first; });
    if (place == std::end(places))
        throw Error(u"The room has no "_qs + what);
    _places.set(static_cast<int>(place - std::begin(places)), value);
    _center.broadcast("onChangeRoomStatus", toList());
}

Value RoomStatus::toList() const
{
    auto list = _places.deepCopy();
    const auto now = QDateTime::fromMSecsSinceEpoch(static_cast<qint64>(Schedule::instance().epochMs()));
    list.set(timePlace, now.toString("hh:mm:ss yyyy/MM/dd"));
    return list;
}

}  // namespace aulivo::service
