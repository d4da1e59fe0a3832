/*
 * Answers the REST calls of the account service with small XML entries and tells the gateway's
 * clients where to find it. A request passes the signature check in serve() before one of the
 * three answer methods sees its parameters. giveToken() fills the token map that the other two,
 * and the portal through ownerOf(), look things up in; a sentence of the script empties it again
 * for one account.
 */
#include "service/account/AccountService.h"

#include <QCryptographicHash>
#include <QRegularExpression>

namespace aulivo::service {
namespace {

const QString consumerKey = QStringLiteral("aulivo");
const QString apiPassword = QStringLiteral("between-us");

// Gives the 40 hexadecimal digits as text, not the 20 raw bytes. Both the password comparison and
// the request's digest are built on that text.
QByteArray sha1(const QString& text)
{
    return QCryptographicHash::hash(text.toUtf8(), QCryptographicHash::Sha1).toHex();
}

// The digest is the Base64 form of the hexadecimal SHA-1 of nonce, creation time and API password,
// in this order. The nonce arrives in Base64 and is decoded before it is hashed. A header that
// doesn't fit the pattern leaves the captures empty, so the comparison with the consumer key
// fails.
bool provesItself(const HttpRequest& request)
{
    static const QRegularExpression form(
        "^UsernameToken Username=\"(.*)\", Created=\"(.*)\", Nonce=\"(.*)\", PasswordDigest=\"(.*)\"$");
    const auto match = form.match(QString::fromUtf8(request.headers["x-wsse"]));
    const QString nonce = QString::fromUtf8(QByteArray::fromBase64(match.captured(3).toUtf8()));
    const auto digest = sha1(nonce + match.captured(2) + apiPassword).toBase64();
    return match.captured(1) == consumerKey && match.captured(4).toUtf8() == digest;
}

// Full decoding turns percent escapes into plain characters, so that the result can be compared
// with the account data. A parameter that isn't there gives an empty string.
QString valueOf(const QUrlQuery& question, const QString& name)
{
    return question.queryItemValue(name, QUrl::FullyDecoded);
}

}  // namespace

AccountService::AccountService(HttpSite& site, const QString& address, Script& script)
{
    // `address` is copied into the handler because the reference may be gone by the time a client
    // asks.
    site.setMethod("FlashGateway.getQidInfo", [address](const auto&) {
        return Value::record({{"ondemandAmfUrl", address + u"/amf/ondemand"_s},
                              {"qidApiUrl", address + u"/account/"_s},
                              {"qidPwChangeUrl", address + u"/account/passwordReset"_s},
                              {"portalApiUrl", address + u"/portal/"_s},
                              {"qidConsumerKey", consumerKey},
                              {"qidApiPassword", apiPassword}});
    });
    serve(site, u"token"_s, &AccountService::giveToken);
    serve(site, u"contract"_s, &AccountService::tellContracts);
    serve(site, u"exist/token"_s, &AccountService::checkToken);
    site.set("/account/passwordReset", HttpResponse::text(u"Here one gets a new password."_s));
    script.teach("the account of WHO is closed", [this](const auto& words) {
        // Withdraws all tokens of the account, however many log-ins it had. The account itself
        // stays known, so a new log-in works.
        std::erase_if(_tokens, [&](const auto& token) { return token.second->id == words[0]; });
    });
}

// Parameters come from the form of a POST and from the query otherwise. A failed proof or a wrong
// consumer key ends in a 401, whereas a refusal by the answer method, such as a wrong password, is
// a regular entry with the result "false".
void AccountService::serve(HttpSite& site, const QString& path, Answer answer)
{
    site.set(u"/account/service/1.1/rest/"_s + path, [this, answer](const HttpRequest& request) {
        const QUrlQuery question = request.method == "POST" ? request.form() : request.query;
        if (!provesItself(request) || valueOf(question, u"consumerKey"_s) != consumerKey)
            return HttpResponse::error(401);
        return HttpResponse::xml(
            u"<entry xmlns=\"http://www.w3.org/2005/Atom\">%1</entry>"_s.arg((this->*answer)(question)));
    });
}

const Account* AccountService::ownerOf(const QString& token) const
{
    const auto found = _tokens.find(token);
    return found == _tokens.end() ? nullptr : found->second;
}

QString AccountService::giveToken(const QUrlQuery& question)
{
    for (const Account& account : knownAccounts()) {
        // The client sends the hexadecimal SHA-1 of the password, so the known one is hashed
        // before they are compared.
        if (valueOf(question, u"quazelId"_s) != account.id ||
            valueOf(question, u"quazelPw"_s).toUtf8() != sha1(account.password))
            continue;
        const QString token = u"token%1"_s.arg(++_logins);
        // Keeps a pointer into the static list of knownAccounts(), which stays valid; that is why
        // the loop must go by reference. Earlier tokens of the same account remain in force: two
        // log-ins give "token1" and "token2".
        _tokens[token] = &account;
        return u"<result>true</result><qIdAuthToken>%1</qIdAuthToken>"_s.arg(token);
    }
    return u"<result>false</result>"_s;
}

QString AccountService::tellContracts(const QUrlQuery& question)
{
    const auto* account = ownerOf(valueOf(question, u"qIdAuthToken"_s));
    // The token has to belong to the very account that is asked about.
    if (!account || account->id != valueOf(question, u"quazelId"_s))
        return u"<result>false</result>"_s;
    QString contracts;
    for (const Contract& contract : account->contracts) {
        // The contract without an ID holds contents that need none, so it isn't told. An account
        // with nothing else gets "true" and an empty list.
        if (!contract.id.isEmpty())
            contracts +=
                u"<contract><id>%1</id><name>%2</name></contract>"_s.arg(contract.id, contract.name.toHtmlEscaped());
    }
    return u"<result>true</result><contracts>%1</contracts>"_s.arg(contracts);
}

QString AccountService::checkToken(const QUrlQuery& question)
{
    return ownerOf(valueOf(question, u"qIdAuthToken"_s)) ? u"<result>true</result>"_s : u"<result>false</result>"_s;
}

}  // namespace aulivo::service
