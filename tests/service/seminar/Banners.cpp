/*
 * Offers two drawn pictures on the web site and lists them in the settings, together with one for
 * which nothing is offered here. A script step can empty the list later.
 */
#include "service/seminar/Banners.h"

#include <QPainter>

namespace aulivo::service {
namespace {

/// A banner can be told by its number of discs.
HttpResponse picture(QSize size, const QColor& ground, int discs)
{
    QImage image(size, QImage::Format_RGB32);
    image.fill(ground);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setBrush(Qt::white);
    // The discs are 60 wide and start 80 apart: two of them cover 30 to 90 and 110 to 170, which
    // fits the width of 200.
    for (int i = 0; i < discs; ++i)
        painter.drawEllipse(30 + i * 80, size.height() / 2 - 30, 60, 60);
    // Painting must have ended before the image is used.
    painter.end();
    return HttpResponse::picture(image);
}

}  // namespace

Banners::Banners(HttpSite& site, Settings& settings, const QString& address, Script& script)
{
    site.set("/banners/wide.png", picture({640, 160}, QColor(0x2B6CB0), 1));
    site.set("/banners/high.png", picture({200, 300}, QColor(0x2F855A), 2));
    const auto banner = [&](const char* file, const char* link) {
        return Value::record({{"file", address + u"/banners/"_s + QString::fromUtf8(file)}, {"url", link}});
    };
    settings.set("bannerUrl", Value::list({banner("wide.png", "https://example.com/first"), banner("missing.png", ""),
                                           banner("high.png", "")}));
    settings.set("bannerDuration", 0.1);
    // The step keeps a reference to the settings, so they must exist for as long as the script may
    // run it.
    script.teach("there are no banners", [&settings](const auto&) { settings.set("bannerUrl", Value::list()); });
}

}  // namespace aulivo::service
