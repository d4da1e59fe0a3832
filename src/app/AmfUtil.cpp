/*
 * Finds the server to ask and appends gateway paths to addresses. What lastInputAMFUrl() finds is
 * kept in a shared slot until setLastInputAMFUrl() replaces it; a blank entry makes the next call
 * search again.
 */
#include "app/AmfUtil.h"

#include "app/defaultServer.h"
#include "app/localData/LocalDataManager.h"
#include "runtime/object/Singletons.h"

namespace aulivo::AmfUtil {
namespace {

struct LastInput {
    QString url;
};

QString& lastInput()
{
    return Singletons::get<LastInput>([] { return std::make_shared<LastInput>(); })->url;
}

QString withoutSlash(const QString& url)
{
    // The gateway paths begin with a slash: for addLiveAmfPath() both "host/" and "host" become
    // "host/amf/live".
    return url.endsWith(u'/') ? url.chopped(1) : url;
}

}  // namespace

QString lastInputAMFUrl()
{
    if (lastInput().isEmpty())
        lastInput() = LocalDataManager::getInstance()->getLastSuccessURLforPasscode();
    if (lastInput().isEmpty())
        lastInput() = defaultServer;
    return lastInput();
}

void setLastInputAMFUrl(const QString& url)
{
    lastInput() = url.trimmed();
}

void registURL(const QString& url)
{
    LocalDataManager::getInstance()->registSuccessURLforPasscode(withoutSlash(url));
}

QString addLiveAmfPath(const QString& domain)
{
    return withoutSlash(domain) + AMF_PATH_LIVE;
}

QString addCheckerAmfPath(const QString& domain)
{
    return withoutSlash(domain) + AMF_PATH_CHECKER;
}

}  // namespace aulivo::AmfUtil
