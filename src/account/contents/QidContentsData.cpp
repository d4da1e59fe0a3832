/*
 * Makes a content from one element of the portal's list. create() splits the period at its slash:
 * both halves go to durationOf() for the text that people read, and the begin is also parsed into
 * the time that the list is sorted by. A time that can't be parsed doesn't cost the content its
 * place, as it is shown just as it was sent.
 */
#include "account/contents/QidContentsData.h"

#include "account/contents/QidContentsUtil.h"
#include "core/DateUtils.h"

namespace aulivo {
namespace {

/// In the words of the portal: neither zeros nor hours are changed. What is no time stays as it is.
QString show(const QString& time, const QString& format)
{
    return DateUtils::getUnixTimeFromISO8601String(time) ? DateUtils::formatFromISO8601String(time, format) : time;
}

QString durationOf(const QString& begin, const QString& end)
{
    const QString time = u"{0}.{1}.{2} {3}:{4}"_s;
    QString duration = show(begin, time) + u" -"_s;
    // With no end the text stops after the dash.
    if (!end.isEmpty())
        duration += u' ' + show(end, time);
    // The offset is taken from the begin and stands once for the whole period. It is left out when
    // the begin can't be read.
    if (DateUtils::getUnixTimeFromISO8601String(begin))
        duration += DateUtils::formatFromISO8601String(begin, u" (GMT{6}{7}:{8})"_s);
    return duration;
}

}  // namespace

std::shared_ptr<QidContentsData> QidContentsData::create(const XmlNode& xml)
{
    const auto text = [&](const QString& name) { return xml.child({}, name).text(); };
    const QString period = text(u"ValidDuration"_s);
    // Callers have to expect null here; the list action skips such elements.
    if (!period.contains(u'/'))
        return nullptr;
    // "A/B" gives A as begin and B as end, and "A/" gives an empty end.
    const QString begin = period.section(u'/', 0, 0);

    auto content = make<QidContentsData>();
    content->contentsId = text(u"Id"_s);
    content->publicKey = text(u"RelationUniqueId"_s);
    content->title = text(u"Title"_s);
    content->description = text(u"Description"_s);
    content->type = text(u"SubContentsType"_s);
    content->status = text(u"Status"_s);
    content->duration = durationOf(begin, period.section(u'/', 1, 1));
    content->openUnixTime = DateUtils::getUnixTimeFromISO8601String(begin);
    content->tag = QidContentsUtil::QID_TAG_PREFIX + text(u"ServiceKey"_s);
    return content;
}

}  // namespace aulivo
