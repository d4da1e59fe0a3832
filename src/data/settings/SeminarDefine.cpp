/*
 * Supplies the name-length limit and the emptying that derived records build on.
 */
#include "data/settings/SeminarDefine.h"

namespace aulivo {

double SeminarDefine::userNameMaxLength() const
{
    const double length = settings::toNumber(getData()["userNameMaxLength"]);
    // NaN fails the comparison and so gives 32, too.
    return length > 0 ? length : 32;
}

void SeminarDefine::destroy()
{
    amfURL.clear();
    _defineData = Value::record();
}

}  // namespace aulivo
