#include "account/contents/QidContentsUtil.h"

#include "account/contents/QidContentsType.h"
#include "account/login/QidDefine.h"
#include "core/StringEncodeUtil.h"

namespace aulivo::QidContentsUtil {
namespace {

HttpRequest request(const QString& path, HttpRequest::Pairs variables)
{
    const auto account = QidDefine::getInstance();
    const QStringList user = {account->quazelId(), account->qidAuthToken(), account->selectedContractId()};
    return {.url = account->portalApiUrl() + u"subcontents/"_s + path,
            .headers = {{u"Authorization"_s, StringEncodeUtil::base64(user.join(u':'))}},
            .variables = std::move(variables)};
}

HttpRequest requestList(const QString& path, const QString& type, int results)
{
    // The next live one first, but the newest recording
    const QString order = QidContentsType::getIsLive(type) ? u"asc.openAt"_s : u"desc.openAt"_s;
    return request(path, {{u"results"_s, QString::number(results)}, {u"sort"_s, order}, {u"type"_s, type}});
}

}  // namespace

HttpRequest requestOpenList(const QString& type, int results)
{
    return requestList(u"open"_s, type, results);
}

HttpRequest requestPreopenList(const QString& type, int results)
{
    return requestList(u"preopen"_s, type, results);
}

HttpRequest requestValidContents(const QString& contentsId, bool needTag, bool needUrl)
{
    HttpRequest::Pairs wishes;
    if (needTag)
        wishes.emplace_back(u"hash_tag"_s, u"1"_s);
    if (needUrl)
        wishes.emplace_back(u"onetime_url"_s, u"1"_s);
    return request(contentsId, std::move(wishes));
}

HttpRequest requestBrowsedContents(const QString& contentsId)
{
    return request(u"browsed"_s, {{u"contents_id"_s, contentsId}});
}

}  // namespace aulivo::QidContentsUtil
