/*
 * Extends Guest with a library of small recordings and documents that differ in what guards or
 * ails them: a password, a stream address of their own, not being public, or having no content. It
 * also adds steps of somebody who watches them, such as following a link or ending the playback.
 * The library is filled in the constructor, so tests can open its entries by name from the start.
 */
#include "walk/Viewer.h"

#include "components/player/PlayerBar.h"
#include "mobile/controls.h"
#include "runtime/platform/ProcessEvents.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"
#include "ui/QZLabel.h"

namespace aulivo::testing {
namespace {

service::RecordedSeminar smallRecording()
{
    service::RecordedSeminar seminar;
    seminar.page(u"board/1.jpg"_s);
    for (const char* title : {"Opening", "The end"})
        seminar.scene(60, QString::fromLatin1(title)).turnsTo(0, 0);
    return seminar;
}

Value smallDocument()
{
    auto pages = Value::list();
    for (const char* picture : {"board/1.jpg", "board/2.jpg"})
        pages.append(Value::record({{"image", Value::list({1, picture})}, {"tool", Value::list()}, {"bookId", 1}}));
    return pages;
}

}  // namespace

Viewer::Viewer(const QString& storage, quint16 port) : Guest(storage, port)
{
    auto& library = seminar.library();
    library.add(u"recording"_s, smallRecording());
    library.add(u"guarded"_s, smallRecording(), Value::record({{"password", "open"}}));
    library.add(
        u"cdn"_s, smallRecording(),
        Value::record(
            {{"streamFmsAddress", "127.0.0.1"}, {"streamApplicationName", "cdn"}, {"streamInstanceName", "streams"}}));
    library.add(u"private"_s, smallRecording(), Value::record({{"isPublic", 0}}));
    // Without pages or scenes, as its counterpart among the documents below has null for both its
    // lists.
    library.add(u"lost"_s, service::RecordedSeminar());
    library.addDocument(u"document"_s, smallDocument(), Value::list());
    library.addDocument(u"lost-document"_s, nullptr, nullptr);
}

void Viewer::followLink(const QString& key)
{
    ProcessEvents::getInstance()->tellOfStart({invocation(key)});
}

QString Viewer::question()
{
    // The alert has to be up before the label is looked for, so that the text comes from it and
    // not from the screen before.
    await("the alert", asks);
    return findVisible<QZLabel>(shown())->text();
}

void Viewer::endPlaying()
{
    // The button belongs to the bar, so a tap on the screen brings the bar in where it is out of
    // sight.
    if (!findVisible<PlayerBar>(shown()))
        tap(*screen());
    letPass(600);  // it slides in
    tap(SkinConst::CompleteButtonSkin());
}

bool Viewer::holdsNoConnection()
{
    // Connections may take a moment to close, so the count gets up to three seconds to reach zero.
    return waitFor([this] { return seminar.server().openConnections() == 0; }, 3000);
}

}  // namespace aulivo::testing
