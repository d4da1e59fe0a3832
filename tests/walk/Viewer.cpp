#include "walk/Viewer.h"

#include "components/player/PlayerBar.h"
#include "mobile/controls.h"
#include "ondemand/timeline/OndemandTimelineManager.h"
#include "runtime/platform/ProcessEvents.h"
#include "screens/contents/ContentsDescriptionScreen.h"
#include "screens/contents/DocumentScreen.h"
#include "screens/contents/OndemandScreen.h"
#include "skins/SkinConst.h"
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
    library.add(u"lost"_s, service::RecordedSeminar());
    library.addDocument(u"document"_s, smallDocument(), Value::list());
    library.addDocument(u"lost-document"_s, nullptr, nullptr);
}

QString Viewer::invocationOf(const QString& key)
{
    return seminar.gateway().invocation(key.endsWith(u"document") ? u"whiteboardinfo"_s : u"ondemandinfo"_s, key);
}

void Viewer::openContent(const QString& key)
{
    Client::open(invocationOf(key));
}

void Viewer::followLink(const QString& key)
{
    ProcessEvents::getInstance()->tellOfStart({invocationOf(key)});
}

void Viewer::start()
{
    await("the description", [this] { return isDescribed(); });
    tap(SkinConst::DetailViewingButtonSkin());
}

void Viewer::enter(const QString& key)
{
    openContent(key);
    start();
    await("the room", [this] { return isInRoom(); });
}

bool Viewer::isDescribed() const
{
    return isAt<ContentsDescriptionScreen>();
}

bool Viewer::isInRoom() const
{
    return isAt<DocumentScreen>() || (isAt<OndemandScreen>() && OndemandTimelineManager::getInstance()->isPlaying());
}

QString Viewer::question()
{
    await("the alert", asks);
    return findVisible<QZLabel>(shown())->text();
}

void Viewer::endPlaying()
{
    if (!findVisible<PlayerBar>(shown()))
        tap(*screen());
    letPass(600);  // it slides in
    tap(SkinConst::CompleteButtonSkin());
}

bool Viewer::holdsNoConnection()
{
    return waitFor([this] { return seminar.server().openConnections() == 0; }, 3000);
}

}  // namespace aulivo::testing
