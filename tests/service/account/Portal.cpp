/*
 * Serves the contents of a contract as XML. A request is first led from its authorization header
 * to an account and one of its contracts; the answer methods then see nothing but the contents of
 * that contract. They read the static account data and change nothing, so the answers depend on
 * the request and on the tokens that the account service holds at that moment.
 */
#include "service/account/Portal.h"

#include <algorithm>

namespace aulivo::service {
namespace {

QString element(const QString& name, const QString& text)
{
    return u"<%1>%2</%1>"_s.arg(name, text.toHtmlEscaped());
}

// Carries the status that lists show. describe() gives the current one, which may differ: the
// content "104" is listed as "open" but described as "end".
QString inList(const Content& content)
{
    return u"<SubContents>"_s + element(u"Id"_s, content.id) + element(u"Title"_s, content.title) +
           element(u"Description"_s, content.description) + element(u"SubContentsType"_s, content.type) +
           element(u"ValidDuration"_s, content.period) + element(u"Status"_s, content.statusInList) +
           element(u"ServiceKey"_s, u"service"_s + content.id) + element(u"RelationUniqueId"_s, content.publicKey) +
           u"</SubContents>"_s;
}

}  // namespace

Portal::Portal(HttpSite& site, QString address, const AccountService& accounts)
    : _accounts(accounts), _address(std::move(address))
{
    serve(site, u"subcontents/open"_s, &Portal::list);
    // Shares list() with the path above; the method tells the two apart by the end of the
    // request's path.
    serve(site, u"subcontents/preopen"_s, &Portal::list);
    serve(site, u"subcontents/browsed"_s, &Portal::markBrowsed);
    serve(site, u"subcontents/"_s, &Portal::describe);
    site.set("/portal/once/", HttpResponse::text(u"This is the seminar's page."_s));
}

// Without a valid contract the answer is a 401, and the answer method isn't called.
void Portal::serve(HttpSite& site, const QString& path, Answer answer)
{
    site.set(u"/portal/"_s + path, [this, answer](const HttpRequest& request) {
        const auto* contract = contractOf(request);
        if (!contract)
            return HttpResponse::error(401);
        return HttpResponse::xml(u"<Answer>%1</Answer>"_s.arg((this->*answer)(request, contract->contents)));
    });
}

// The header is the Base64 form of "account:token:contract". All three parts must be there, but
// the last may be empty: "nora:token1:" leads to the contract without an ID. The token must belong
// to the named account. The pointer leads into the static account data and is null when anything
// doesn't fit.
const Contract* Portal::contractOf(const HttpRequest& request) const
{
    const QStringList proof = QString::fromUtf8(QByteArray::fromBase64(request.headers["authorization"])).split(u':');
    const auto* account = proof.size() == 3 ? _accounts.ownerOf(proof[1]) : nullptr;
    if (!account || account->id != proof[0])
        return nullptr;
    const auto contract = std::ranges::find(account->contracts, proof[2], &Contract::id);
    return contract == account->contracts.end() ? nullptr : &*contract;
}

QString Portal::list(const HttpRequest& request, const std::vector<Content>& contents) const
{
    const auto wants = [&](const Content& content) {
        // Contents that are still ahead appear below "preopen" only, all others below "open" only.
        const bool isAhead = content.statusInList == u"pre" || content.statusInList == u"preOpen";
        return content.type == request.query.queryItemValue(u"type"_s) && isAhead == request.path.endsWith(u"/preopen");
    };
    std::vector<Content> found;
    for (const Content& content : contents) {
        // Keeps the list in ascending order of the periods, compared as text; equal ones stay in
        // their original order. For "seminar" below "open", the second account with several kinds
        // of contents gives "104" (14 January), then "101" (15 January), and "desc.openAt" turns
        // them round.
        if (wants(content))
            found.insert(std::ranges::upper_bound(found, content.period, {}, &Content::period), content);
    }
    if (request.query.queryItemValue(u"sort"_s) == u"desc.openAt")
        std::ranges::reverse(found);
    QString answer;
    // Without a "results" parameter the number is 0 and the list stays empty.
    for (int i = 0; i < std::min<int>(request.query.queryItemValue(u"results"_s).toInt(), found.size()); ++i)
        answer += inList(found[i]);
    return answer;
}

QString Portal::describe(const HttpRequest& request, const std::vector<Content>& contents) const
{
    // The ID is the last part of the path. One that this contract doesn't have is answered like a
    // seminar that is over.
    const auto content = std::ranges::find(contents, request.path.section(u'/', -1), &Content::id);
    if (content == contents.end())
        return element(u"Status"_s, u"end"_s);
    QString answer = element(u"Status"_s, content->status);
    if (request.query.hasQueryItem(u"hash_tag"_s))
        answer += element(u"HashTag"_s, u"hash"_s + content->id);
    if (request.query.hasQueryItem(u"onetime_url"_s) && content->hasAddress)
        answer += element(u"OnetimeUrl"_s, _address + u"/portal/once/"_s + content->id);
    return answer;
}

// Tells only whether the contract has the content; nothing is remembered.
QString Portal::markBrowsed(const HttpRequest& request, const std::vector<Content>& contents) const
{
    const QString id = request.query.queryItemValue(u"contents_id"_s);
    return element(u"Result"_s, std::ranges::count(contents, id, &Content::id) ? u"true"_s : u"false"_s);
}

}  // namespace aulivo::service
