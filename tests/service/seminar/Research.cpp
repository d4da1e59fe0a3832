/*
 * Starts and stops a questionnaire on a script's word and hands the answers on as JSON. The
 * questionnaire itself lies in the settings that clients get at login; start and stop only
 * broadcast its key and keep the room status in step.
 */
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
    settings.set("researchXML", Value::list({Value::record({{"id", 1}, {"xml", questionnaire}})}));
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
    // The room status still tells that it runs to those who missed the broadcast.
    _status.set("questionnaire", key);
}

void Research::stop()
{
    _center.broadcast("noticeStopResearch", key);
    _status.set("questionnaire", QString());
}

}  // namespace aulivo::service
