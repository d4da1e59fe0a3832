/*
 * Fills the stored document's record and, in the same step, the recorded-data configuration from
 * its fsoPath.
 */
#include "data/settings/DocumentDefine.h"

#include "data/recording/DocumentRecDataCongiguration.h"

namespace aulivo {

void DocumentDefine::createWithObject(const Value& data)
{
    refill(data);
}

// Hides the base's setting of this name, so the fallback to the list's first entry works only when
// called through DocumentDefine itself.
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

void DocumentDefine::setData(const Value& data)
{
    SeminarDefine::setData(data);
    DocumentRecDataCongiguration::create(data["fsoPath"]);
}

}  // namespace aulivo
