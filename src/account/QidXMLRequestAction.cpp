/*
 * Sends an XML request and logs both its start and its finish. send() joins the caller's handler
 * to a new action and runs it; initialize() adds the action's own handler, which logs the reason
 * and the time since run() set _startedAt.
 */
#include "account/QidXMLRequestAction.h"

#include "core/DateUtils.h"
#include "core/DebugTrace.h"
#include "core/gateway/XMLRequestActionEvent.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

void log(const QStringList& fields)
{
    const QString now = DateUtils::format(Date{clock::epochMs()});
    DebugTrace::sendLog((QStringList{u"[QidXMLRequestAction]"_s, now} + fields).join(u'\t'));
}

}  // namespace

std::shared_ptr<QidXMLRequestAction> QidXMLRequestAction::send(const HttpRequest& request, const EventHandler& onAnswer)
{
    auto action = make<QidXMLRequestAction>();
    // Added before run(), so that even an answer given during run() finds its listener.
    action->addEventListener(XMLRequestActionEvent::REQUEST_FINISH, onAnswer);
    action->run(request);
    // The caller has to keep this pointer, because dropping the request means no answer.
    return action;
}

void QidXMLRequestAction::initialize()
{
    XMLRequestAction::initialize();
    addEventListener(XMLRequestActionEvent::REQUEST_FINISH,
                     {this, [this](const XMLRequestActionEvent& event) {
                          // A start at 5000 and a finish at 5230 are logged as 230 msec.
                          const double ms = clock::uptimeMs() - _startedAt;
                          log({event.reason().toUpper(), Value(ms).toText() + u"msec"_s});
                      }});
}

void QidXMLRequestAction::run(const HttpRequest& request)
{
    // Neither query nor header values: they open the account
    QStringList fields = {request.method == HttpRequest::Method::Post ? u"POST"_s : u"GET"_s,
                          request.url.section(u'?', 0, 0)};
    for (const auto& [name, value] : request.headers)
        fields.append(name);
    log(fields);
    // Taken after the log line is written, so that the time for writing it isn't counted.
    _startedAt = clock::uptimeMs();
    XMLRequestAction::run(request);
}

}  // namespace aulivo
