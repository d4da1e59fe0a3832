/*
 * Sends a recording's questionnaire answers with the key and tag of the present settings; without
 * settings nothing goes out, though initData() has run by then.
 */
#include "business/questionnaires/OndemandMobileFormEnqueteModel.h"

#include "data/settings/OndemandDefine.h"

namespace aulivo {

void OndemandMobileFormEnqueteModel::submitAnswer(const QString& amfUrl)
{
    const auto data = currentData();
    initData();
    const auto define = OndemandDefine::getInstance();
    if (!define)
        return;
    submit(amfUrl, define->publicKey(),
           Value::record({{"data", data->answers()}, {"name", ""}, {"userKey", nullptr}, {"tag", define->tag()}}),
           false);
}

}  // namespace aulivo
