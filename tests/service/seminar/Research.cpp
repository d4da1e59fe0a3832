#include "service/seminar/Research.h"

#include "runtime/encoding/Json.h"
#include "service/seminar/questionnaire.h"

namespace aulivo::service {
namespace {

const QString key = QStringLiteral("1");

}  // namespace

Research::Research(HttpSite& site, Settings& settings, Center& center, RoomStatus& status, Script& script)
    : _center(center), _status(status)
{
    const auto prepared = Value::list({Value::record({{"id", 1}, {"xml", questionnaire}})});
    settings.set("researchXML", prepared);
    for (const auto& [when, key] : {std::pair("before", "beforeResearchXML"), {"after", "afterResearchXML"}})
        script.teach(u"those who log in get a questionnaire "_s + when,
                     [&settings, key = key, prepared](const auto&) { settings.set(key, prepared); });
    script.teach("the questionnaire starts", this, &Research::start);
    script.teach("the questionnaire stops", this, &Research::stop);
    site.setMethod("FlashGateway.submitResearchReply", [this](const auto& arguments) {
        if (onReply)
            onReply(json::write(Value::list(arguments)));
        return nullptr;
    });
}

void Research::start()
{
    _center.broadcast("noticeStartResearch", key);
    _status.set("questionnaire", key);
}

void Research::stop()
{
    _center.broadcast("noticeStopResearch", key);
    _status.set("questionnaire", QString());
}

}  // namespace aulivo::service
