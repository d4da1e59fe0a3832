/*
 * Puts four video models side by side, each with a display and a running list of its events.
 * Listeners set in addSeat carry the news: events of playing and net status become lines through
 * tell, while a changed stream is attached to the display or clears it. The buttons only turn
 * switches or ask for a reload, and what comes of that shows in the seats. Positions and sizes are
 * worked out in layout from the number of seats.
 */
#include "gallery/StreamsView.h"

#include "business/sharing/LiveDesktopSharingVideoComponentModel.h"
#include "business/video/LiveMovieVideoComponentModel.h"
#include "business/video/LivePresenterVideoComponentModel.h"
#include "business/video/LiveSpeakerVideoComponentModel.h"
#include "components/video/MobileVideoPlayModeManager.h"
#include "foundation/LiveCore.h"
#include "gallery/ButtonRow.h"
#include "runtime/media/pictures/VideoDisplay.h"
#include "runtime/rtmp/StatusEvent.h"
#include "ui/QZMobileUtil.h"
#include "ui/parts.h"

namespace aulivo {

using Told = VideoComponentModelEvent;
using QZMobileUtil::optimizeSize;

void StreamsView::initialize()
{
    QZContainer::initialize();
    _buttons = make<ButtonRow>();
    _buttons->containment = Containment::Uncontained;
    addChild(_buttons);
    _buttons->add("video", [] {
        const auto switches = MobileVideoPlayModeManager::getInstance();
        switches->setAppReceiveVideo(!switches->appReceiveVideo());
    });
    _buttons->add("sound", [] {
        const auto switches = MobileVideoPlayModeManager::getInstance();
        switches->setAppReceiveAudio(!switches->appReceiveAudio());
    });
    _buttons->add("reload", [] { LiveCore::getInstance()->startRefreshStreams(); });
    addSeat("presenter", make<LivePresenterVideoComponentModel>());
    addSeat("speaker", make<LiveSpeakerVideoComponentModel>());
    addSeat("desktop", LiveDesktopSharingVideoComponentModel::getInstance());
    addSeat("movie", LiveMovieVideoComponentModel::getInstance());
}

void StreamsView::addSeat(const QString& name, const std::shared_ptr<VideoComponentModel>& model)
{
    // The listeners below keep a reference to this seat. It is held by pointer so that its address
    // stays the same when the vector grows for the next seat.
    auto& seat = *_seats.emplace_back(std::make_unique<Seat>(model, make<VideoDisplay>()));
    addChild(seat.display);
    seat.news = parts::addLabel(*this, TextFormat());
    // The name takes index 0 of the list and stays there; tell relies on this when it drops old
    // news.
    seat.told.append(name);
    // Each listener keeps its own copy of text, because hear and its arguments are gone when
    // addSeat returns.
    const auto hear = [&](const QStringList& types, auto text) {
        model->addEventListener(types, {this, [&seat, text](Event& event) { tell(seat, text(event)); }});
    };
    hear({Told::WILL_PLAY_STREAM, Told::DID_PLAY_STREAM, Told::DID_USE_READY_STREAM, Told::DID_STOP_STREAM,
          Told::DID_PLAY_COMPLETE, Told::DID_ERROR_PLAY_STREAM, Told::DID_RECEIVE_VIDEO, Told::DID_UNRECEIVE_VIDEO},
         [](Event& event) { return event.type(); });
    hear({StatusEvent::netStatus}, [](Event& event) { return static_cast<StatusEvent&>(event).code(); });
    model->addEventListener(Told::DID_UPDATE_NET_STREAM, {this, [&seat] {
                                                              if (const auto stream = seat.model->ns())
                                                                  seat.display->attachStream(stream);
                                                              else
                                                                  seat.display->clear();
                                                          }});
    // A model may have a stream already, for which no update event would come any more, so the
    // present state is shown once by hand.
    seat.display->attachStream(model->ns());
    tell(seat, model->ns() ? model->streamName() : u"nobody"_s);
}

/// The last few things, below the name.
void StreamsView::tell(Seat& seat, const QString& news)
{
    constexpr int shown = 12;
    seat.told.append(news);
    // Index 1 is the oldest news, as the name is at 0. The thirteenth entry pushes it out, which
    // leaves the name and the last eleven pieces of news.
    if (seat.told.size() > shown)
        seat.told.remove(1);
    seat.news->setText(seat.told.join(u'\n'));
}

void StreamsView::layout()
{
    QZContainer::layout();
    const double gap = optimizeSize(10);
    _buttons->setPosition(gap, gap);
    const double top = _buttons->height() + 2 * gap;
    // With a width of 1000, four seats and a gap of 10, a step is 250, and each display is 230
    // wide and 172.5 high, which is 4:3.
    const double step = width() / static_cast<double>(_seats.size());
    double x = gap;
    for (const auto& seat : _seats) {
        seat->display->setPosition(x, top);
        seat->display->setWidth(step - 2 * gap);
        seat->display->setHeight((step - 2 * gap) * 3 / 4);
        seat->news->setPosition(x, top + seat->display->height() + gap);
        x += step;
    }
}

}  // namespace aulivo
