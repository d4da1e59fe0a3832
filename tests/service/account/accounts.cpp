/*
 * Builds the fixed accounts that the account service and the portal work with. Small helpers
 * create the contents, and knownAccounts() puts them together once. The data covers the cases that
 * a client has to tell apart: contents without a contract, a single long list, and several
 * contracts with mixed, few or no contents.
 */
#include "service/account/accounts.h"

#include "runtime/text/literals.h"

namespace aulivo::service {
namespace {

const QString live = QStringLiteral("seminar");
const QString recorded = QStringLiteral("ondemandSeminar");
const QString livePage = QStringLiteral("seminarVS");
const QString recordedPage = QStringLiteral("ondemandSeminarVS");

// Sets the status in lists and the current one to the same value; a caller that wants them to
// differ changes one afterwards. Only the type "ondemandSeminar" gets the public key "recording";
// web pages, recorded ones included, get "public1" like live seminars.
Content content(const QString& id, const QString& title, const QString& type, const QString& period,
                const QString& status = u"open"_s)
{
    return {id, title, type, period, status, status, type == recorded ? u"recording"_s : u"public1"_s};
}

std::vector<Content> oneOfEachKind()
{
    std::vector<Content> all = {
        content("101", u"How we build a seminar client"_s, live, "2027-01-15T19:00:00+09:00/2027-01-15T20:30:00+09:00"),
        content("102", u"The doors are open: come in early"_s, live,
                "2027-01-16T19:00:00+09:00/2027-01-16T20:30:00+09:00", u"preOpen"_s),
        content("103", u"Next month's seminar"_s, live, "2027-02-15T19:00:00+09:00/2027-02-15T20:30:00+09:00",
                u"pre"_s),
        content("104", u"This one has just ended"_s, live, "2027-01-14T19:00:00+09:00/2027-01-14T20:30:00+09:00"),
        content("105", u"A seminar in the browser"_s, livePage, "2027-01-17T9:00:00+09:00/2027-01-17T10:00:00+09:00"),
        content("106", u"A page that nobody finds"_s, livePage, "2027-01-18T9:00:00+09:00/2027-01-18T10:00:00+09:00"),
        content("201", u"全国の営業担当者のための新製品説明会と質疑応答の記録（二〇二六年十二月、京都会場、完全版）"_s,
                recorded, "2026-12-01T00:00:00+09:00/"),
        content("202", u"How we built a seminar client"_s, recorded,
                "2026-11-01T00:00:00+09:00/2027-11-01T00:00:00+09:00"),
        content("203", u"A recording in the browser"_s, recordedPage, "2026-10-01T00:00:00+09:00/"),
    };
    // By position: this is "104", which lists still show as "open" although it is over. The next
    // line takes the address from "106". Contents inserted further up would shift both.
    all[3].status = u"end"_s;
    all[5].hasAddress = false;
    return all;
}

std::vector<Content> manySeminars()
{
    std::vector<Content> all;
    for (int day = 1; day <= 60; ++day) {
        // Months of 28 days keep the dates valid and distinct: day 1 falls on 2 January, day 27 on
        // 28 January, day 28 on 1 February and day 60 on 5 March.
        const QString date = u"2027-%1-%2T19:00:00+09:00"_s.arg(1 + day / 28).arg(1 + day % 28);
        all.push_back(content(QString::number(1000 + day), u"Evening %1 of the long series"_s.arg(day), live,
                              date + u'/' + date));
    }
    return all;
}

}  // namespace

// Built on the first call and constant from then on. Tokens and requests hold pointers to its
// accounts and contracts, so the list must not be rebuilt or copied for each call.
const std::vector<Account>& knownAccounts()
{
    static const std::vector<Account> all = {
        {u"nora"_s, u"tea"_s, {{{}, {}, {content("301", u"An open evening"_s, live, "2027-01-20T18:00:00+00:00/")}}}},
        {u"omar@example.com"_s, u"coffee"_s, {{u"c10"_s, u"Evening school"_s, manySeminars()}}},
        {u"petra"_s,
         u"cocoa"_s,
         {{u"c20"_s, u"Kyoto office"_s, oneOfEachKind()},
          {u"c21"_s,
           u"Library"_s,
           {content("401", u"Reading together"_s, recorded, "2026-09-01T12:00:00+02:00/2027-09-01T12:00:00+02:00")}},
          {u"c22"_s, u"Archive of the northern branch, closed since last summer"_s, {}}}},
    };
    return all;
}

}  // namespace aulivo::service
