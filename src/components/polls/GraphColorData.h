#pragma once

#include <QRgb>
#include <QString>

/// The colour of a poll's bar tells the kind of answer.
namespace aulivo::GraphColorData {

inline QRgb getColor(const QString& answer)
{
    if (answer == u"YES")
        return 0x92A71D;
    return answer == u"NO" ? 0xEBA62D : 0x31AADC;
}

}  // namespace aulivo::GraphColorData
