#include "data/settings/CheckerDefine.h"

#include "core/DebugTrace.h"
#include "core/Secrets.h"
#include "data/settings/CurrentDefine.h"

namespace aulivo {

void CheckerDefine::createWithObject(const Value& data)
{
    auto& current = CurrentDefine<CheckerDefine>::get();
    if (!current.record)
        current.record = make<CheckerDefine>(Key());
    current.record->destroy();
    DebugTrace::sendLog(u"[CheckerDefine]----------\n"_s);
    DebugTrace::sendDumpLog(maskSecrets(data));
    DebugTrace::sendLog(u"-----------------------"_s);
    current.record->setData(data);
    current.initialized = true;
}

std::shared_ptr<CheckerDefine> CheckerDefine::getInstance()
{
    return CurrentDefine<CheckerDefine>::get().record;
}

bool CheckerDefine::initialized()
{
    return CurrentDefine<CheckerDefine>::get().initialized;
}

void CheckerDefine::destroy()
{
    CurrentDefine<CheckerDefine>::get().initialized = false;
    SeminarDefine::destroy();
}

}  // namespace aulivo
