#include "data/settings/DocumentDefine.h"

#include "data/recording/DocumentRecDataCongiguration.h"
#include "data/settings/CurrentDefine.h"

namespace aulivo {

void DocumentDefine::createWithObject(const Value& data)
{
    auto& current = CurrentDefine<DocumentDefine>::get();
    if (!current.record)
        current.record = make<DocumentDefine>(Key());
    current.record->destroy();
    current.record->setData(data);
    current.initialized = true;
}

std::shared_ptr<DocumentDefine> DocumentDefine::getInstance()
{
    return CurrentDefine<DocumentDefine>::get().record;
}

bool DocumentDefine::initialized()
{
    return CurrentDefine<DocumentDefine>::get().initialized;
}

QString DocumentDefine::whiteBoardServerAddress() const
{
    const QString address = SeminarDefine::whiteBoardServerAddress();
    return address.isEmpty() ? settings::toText(getData()["whiteboardFmsAddressList"][0]) : address;
}

QString DocumentDefine::whiteboardServerUrl() const
{
    return serverUrl(whiteboardServerProtocol, whiteBoardServerAddress(), whiteboardServerPort,
                     whiteboardApplicationName());
}

void DocumentDefine::destroy()
{
    CurrentDefine<DocumentDefine>::get().initialized = false;
    SeminarDefine::destroy();
}

void DocumentDefine::setData(const Value& data)
{
    SeminarDefine::setData(data);
    DocumentRecDataCongiguration::create(data["fsoPath"]);
}

}  // namespace aulivo
