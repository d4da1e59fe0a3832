#include "net/LiveSession.h"

#include "core/DebugTrace.h"
#include "runtime/object/Singletons.h"

namespace aulivo {
namespace {

struct Current {
    std::shared_ptr<LiveSession> session = make<LiveSession>();
};

Current& holder()
{
    return *Singletons::get<Current>([] { return std::make_shared<Current>(); });
}

}  // namespace

std::shared_ptr<LiveSession> LiveSession::current()
{
    return holder().session;
}

void LiveSession::setCurrent(std::shared_ptr<LiveSession> session)
{
    holder().session = session ? std::move(session) : make<LiveSession>();
}

void LiveSession::submit(const QString& line, const Value& detail)
{
    DebugTrace::sendLog(detail.isNothing() ? line : line + detail.toText());
}

}  // namespace aulivo
