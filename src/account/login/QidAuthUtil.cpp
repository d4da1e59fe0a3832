#include "account/login/QidAuthUtil.h"

#include "account/login/QidDefine.h"
#include "core/DateUtils.h"
#include "core/StringEncodeUtil.h"
#include "runtime/time/Clock.h"

namespace aulivo::QidAuthUtil {
namespace {

HttpRequest request(HttpRequest::Method method, const QString& path, HttpRequest::Pairs variables)
{
    const auto account = QidDefine::getInstance();
    variables.emplace_back(u"consumerKey"_s, account->qidConsumerKey());
    return {.url = account->qidApiUrl() + u"service/1.1/rest/"_s + path,
            .method = method,
            .headers = {getUrlRequestWsseHeader()},
            .variables = std::move(variables)};
}

}  // namespace

HttpRequest requestToken(const QString& password)
{
    return request(
        HttpRequest::Method::Post, u"token"_s,
        {{u"quazelId"_s, QidDefine::getInstance()->quazelId()}, {u"quazelPw"_s, StringEncodeUtil::sha1(password)}});
}

HttpRequest requestContractInfo()
{
    const auto account = QidDefine::getInstance();
    return request(HttpRequest::Method::Get, u"contract"_s,
                   {{u"quazelId"_s, account->quazelId()}, {u"qIdAuthToken"_s, account->qidAuthToken()}});
}

HttpRequest checkToken()
{
    return request(HttpRequest::Method::Get, u"exist/token"_s,
                   {{u"qIdAuthToken"_s, QidDefine::getInstance()->qidAuthToken()}});
}

std::pair<QString, QString> getUrlRequestWsseHeader()
{
    const auto account = QidDefine::getInstance();
    const Date now{clock::epochMs()};
    const QString nonce = QString::number(static_cast<qint64>(now.epochMs));
    const QString created = DateUtils::getISO8601StringFromDate(now);
    const QString digest = StringEncodeUtil::base64_sha1(nonce + created + account->qidApiPassword());
    return {u"X-WSSE"_s, u"UsernameToken Username=\"%1\", Created=\"%2\", Nonce=\"%3\", PasswordDigest=\"%4\""_s.arg(
                             account->qidConsumerKey(), created, StringEncodeUtil::base64(nonce), digest)};
}

}  // namespace aulivo::QidAuthUtil
