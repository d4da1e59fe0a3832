/*
 * Joins a seminar played in this process on the frame after the page is set up, and makes the view
 * only once the member is in the room. The page's own happenings come next, then the script shared
 * by all pages, so the view exists before either begins.
 */
#include "gallery/SeminarPage.h"

#include "app/MainModelLocator.h"
#include "data/settings/LiveDefine.h"
#include "runtime/object/Error.h"
#include "runtime/time/Schedule.h"
#include "skins/Palette.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

QString& script()
{
    static QString happenings;
    return happenings;
}

}  // namespace

void SeminarPage::setScript(const QString& happenings)
{
    script() = happenings;
}

void SeminarPage::initialize()
{
    QZScreen::initialize();
    setBackground(palette::page);
    Schedule::instance().onNextFrame(Callback<void()>(this, &SeminarPage::join));
}

void SeminarPage::join()
{
    _seminar.play("Anna presents");
    _member.login();
    MainModelLocator::getInstance()->amfURL = LiveDefine::getInstance()->amfURL;
    _member.join("Maria");
    if (!testing::waitFor([this] { return _member.isInRoom(); }))
        throw Error("The seminar could not be joined.");
    _view = _makeView();
    _view->containment = Containment::Uncontained;
    addChild(_view);
    QZScreen::layout();
    // The first layouts ran without a view, so the new one gets its size here before anything
    // happens to it.
    layout();
    _seminar.play(_happenings);
    _seminar.play(script());
}

void SeminarPage::layout()
{
    QZScreen::layout();
    if (_view)
        _view->setSize(width(), height());
}

void SeminarPage::destroy()
{
    (void)testing::Member::leave();
    QZScreen::destroy();
}

}  // namespace aulivo
