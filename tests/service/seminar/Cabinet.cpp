/*
 * Takes uploads over HTTP and tells everybody in the seminar of new and deleted files through the
 * center. The files themselves aren't kept: a body only has to be there, and the name alone goes
 * on.
 */
#include "service/seminar/Cabinet.h"

namespace aulivo::service {

Cabinet::Cabinet(HttpSite& site, Center& center) : _center(center)
{
    site.set("/cabinet", [this](const HttpRequest& request) { return take(request); });
    center.setAnswer("sendDelete", [this](const auto&, const Value& place) {
        _center.broadcast("onDeleteFile", place);
        return nullptr;
    });
}

HttpResponse Cabinet::take(const HttpRequest& request)
{
    const auto parts = request.parts();
    const bool isUpload = request.query.queryItemValue("mode") == u"upload" && parts.size() == 1;
    // The size is checked first, so front() is reached only with exactly one part.
    if (!isUpload || parts.front().body.isEmpty())
        return HttpResponse::xml("<result><status>0</status></result>");
    const QString name = parts.front().fileName;
    // The first file gets the key "file1"; files of the same name still differ by key.
    _center.broadcast("onUpFile", Value::record({{"name", name},
                                                 {"file", u"cabinet/"_s + name},
                                                 {"key", u"file"_s + QString::number(++_lastKey)}}));
    return HttpResponse::xml("<result><status>1</status></result>");
}

}  // namespace aulivo::service
