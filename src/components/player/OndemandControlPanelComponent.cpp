/*
 * Shows the state of the playback and passes the viewer's wishes on. Play, pause and seek go to
 * the model as requests, and the controls follow when its events come back: a scene sets the texts
 * and the bar's range, a time moves the thumb, and play or pause swaps a face. Taps on speed and
 * chapter list go out as ControlPanelEvents instead. layout() measures the times first and works
 * from right to left, because their width decides what is left for the buttons and whether the
 * seek bar needs its own row.
 */
#include "components/player/OndemandControlPanelComponent.h"

#include "app/OndemandSizeUtil.h"
#include "app/parts.h"
#include "components/player/ControlPanelEvent.h"
#include "core/TimeUtils.h"
#include "data/recording/SpeedPlaybackModel.h"
#include "ondemand/player/PlayerControllerComponentModel.h"
#include "runtime/input/PointerEvent.h"
#include "skins/SeekBarFillSkin.h"
#include "skins/SeekBarThumbSkin.h"
#include "skins/SeekBarTrackSkin.h"
#include "skins/SkinBase.h"
#include "ui/Seekbar.h"
#include "ui/parts.h"

namespace aulivo {

using namespace OndemandSizeUtil;
using Self = OndemandControlPanelComponent;
using Told = PlayerControllerComponentModelEvent;

namespace {

/// Recordings may offer other speeds: those have no face.
SkinClassSet speedSkin(double speed)
{
    if (speed == 1)
        return SkinConst::NormalPlayButtonSkin();
    if (speed == 1.5)
        return SkinConst::OneandhalfPlayButtonSkin();
    return speed == 2 ? SkinConst::DoublePlayButtonSkin() : SkinClassSet();
}

}  // namespace

void OndemandControlPanelComponent::initialize()
{
    PlayerBar::initialize();
    _model = make<PlayerControllerComponentModel>();
    addButtons();
    addTimes();
    addSpeeds();
    // A tap on the bar itself keeps it in sight, and means nothing to the room
    addEventListener(PointerEvent::click, {this, [this](Event& event) {
                                               event.stopPropagation();
                                               show();
                                           }});

    setTitle(_model->getOndemandTitle());
    // The scene may have been set before the listeners below are there. The test is needed, as
    // didUpdateScene() dereferences the scene data without asking.
    if (_model->getCurrentSceneData())
        didUpdateScene();
    _model->addEventListener(Told::DID_UPDATE_SCENE_DATA, {this, &Self::didUpdateScene});
    _model->addEventListener(Told::DID_UPDATE_CURRENT_TIME, {this, &Self::didUpdateTime});
    _model->addEventListener({Told::DID_PLAY_ONDEMAND_DATA, Told::DID_SEEK_ONDEMAND_DATA},
                             {this, [this] { showPlaying(true); }});
    _model->addEventListener(Told::DID_PAUSE_ONDEMAND_DATA, {this, [this] { showPlaying(false); }});
}

void OndemandControlPanelComponent::destroy()
{
    _model->destroy();
    PlayerBar::destroy();
}

Self::Button OndemandControlPanelComponent::addButton(const SkinClassSet& skin, double width, double height,
                                                      const std::function<void()>& onClick)
{
    auto button = parts::addButton(*this, skin, {this, [onClick](Event& event) {
                                                     // Keeps the tap from the bar's own click listener
                                                     // and from whatever lies around the bar.
                                                     event.stopPropagation();
                                                     onClick();
                                                 }});
    button->setSize(optimizeSize(width), optimizeSize(height));
    return button;
}

void OndemandControlPanelComponent::addButtons()
{
    const auto add = [this](const SkinClassSet& skin, const std::function<void()>& onClick) {
        auto button = addButton(skin, 62, 62, onClick);
        button->setFilters({parts::shadow()});
        return button;
    };
    _playButton = add(SkinConst::PauseSkin(), [this] {
        // The flag is read when the button is tapped and is not changed here; showPlaying() does
        // that once the model reports it. A request that comes to nothing thus leaves the right
        // face.
        if (_seemsToPlay)
            _model->requestPause();
        else
            _model->requestPlay();
    });
    _playHeadButton = add(SkinConst::PrevSkin(), [this] { _model->requestSeek(0); });
    _chapterListButton = add(SkinConst::ListSkin(), [this] {
        dispatchEvent(make<ControlPanelEvent>(ControlPanelEvent::DID_CLICK_CHAPTER_LIST_BUTTON));
    });

    constexpr double barOfWhole = 278.0 / 567;
    _seekBar = make<Seekbar>(barOfWhole);
    _seekBar->containment = Containment::Uncontained;
    _seekBar->setTrackSkin(make<SeekBarTrackSkin>());
    _seekBar->setFillSkin(make<SeekBarFillSkin>());
    _seekBar->setThumbSkin(make<SeekBarThumbSkin>());
    // Dragging asks for no seek until the thumb is let go, and then for a single one. A drag that
    // ends without a move asks for none, and one that is taken away forgets the chosen time.
    _seekBar->addEventListener(Slider::moved, {this, [this] { _hasChosenTime = true; }});
    _seekBar->addEventListener(Slider::dragEnded, {this, [this] {
                                                       if (std::exchange(_hasChosenTime, false))
                                                           _model->requestSeek(static_cast<int>(_seekBar->value()));
                                                   }});
    _seekBar->addEventListener(Slider::dragTaken, {this, [this] { _hasChosenTime = false; }});
    addChild(_seekBar);
}

void OndemandControlPanelComponent::addTimes()
{
    constexpr QRgb grey = 0xBBBBBB;
    _currentTimeLabel = parts::addLabel(*this, plainText(20, 0xFFFFFF), u"00:00:00"_s);
    _currentTimeLabel->setAutoSize(TextField::AutoSize::None);  // it stands still where a "1" is narrower than a "0"
    _separateTimeLabel = parts::addLabel(*this, plainText(16, grey), u" / 00:00:00"_s);
    _totalTimeLabel = parts::addLabel(*this, plainText(16, grey), u"Total : 00:00:00"_s);
}

// What plays

void OndemandControlPanelComponent::didUpdateScene()
{
    // Must not be called while the model has no current scene.
    const ControllerSceneData& scene = *_model->getCurrentSceneData();
    _separateTimeLabel->setText(u" / "_s + TimeUtils::getTimeFromMilliSecond(scene.timeMsec));
    _totalTimeLabel->setText(u"Total : "_s + TimeUtils::getTimeFromMilliSecond(_model->totalOndemandMsecTime()));
    setTitle(_model->getOndemandTitle() + u" - "_s + scene.name);
    // The bar counts in milliseconds of the scene, so its value can go to requestSeek() and a time
    // from the model can be set on it without conversion.
    _seekBar->setMaximum(scene.timeMsec);
    // The new texts may be wider or narrower, and everything to their left is placed by their
    // width.
    layout();
}

/// The clock tells it with every frame: only what looks different is drawn.
void OndemandControlPanelComponent::didUpdateTime(PlayerControllerComponentModelEvent& event)
{
    const int time = event.value().toInt32();
    if (const QString label = TimeUtils::getTimeFromMilliSecond(time); label != _currentTimeLabel->text())
        _currentTimeLabel->setText(label);
    // The time that one pixel of the bar stands for: 600000 ms on a bar 300 wide make 2000 ms, and
    // smaller steps are skipped. The lower limit of 1 avoids a division by zero before the bar has
    // a width.
    const double pixelMs = _seekBar->maximum() / std::max(1.0, _seekBar->width());
    // Zero is let through even when it is less than a pixel away, so that the thumb returns
    // exactly to the start.
    if (std::abs(_seekBar->value() - time) >= pixelMs || time == 0)
        _seekBar->setValue(time);
}

void OndemandControlPanelComponent::showPlaying(bool isPlaying)
{
    // Several events may report the same state, such as a seek during play; the skin is made anew
    // only when the state differs.
    if (std::exchange(_seemsToPlay, isPlaying) != isPlaying)
        _playButton->setSkin(make<SkinBase>(isPlaying ? SkinConst::PauseSkin() : SkinConst::PlaySkin()));
}

// How fast

void OndemandControlPanelComponent::addSpeeds()
{
    const auto speeds = SpeedPlaybackModel::getInstance();
    if (!speeds->canUseSpeedPlayback())
        return;
    // The first speed gives the button its face, so the list must not be empty when speed playback
    // can be used.
    _types = speeds->speedPlaybackTypes();
    _speedButton = addButton(speedSkin(_types[0]), 63 * 0.84, 33 * 0.84, [this] { nextSpeed(); });
}

void OndemandControlPanelComponent::nextSpeed()
{
    // Goes round: with three speeds the index runs 0, 1, 2, 0. The model is not told here; its
    // speed is set through setSpeedPlayback().
    _currentType = (_currentType + 1) % _types.size();
    _speedButton->setSkin(make<SkinBase>(speedSkin(_types[_currentType])));
    dispatchEvent(make<ControlPanelEvent>(ControlPanelEvent::DID_CLICK_SPEED_BUTTON, _types[_currentType]));
}

double OndemandControlPanelComponent::speedPlayback() const
{
    return _model->speedPlayback();
}

void OndemandControlPanelComponent::setSpeedPlayback(double speed)
{
    _model->setSpeedPlayback(speed);
}

// Where everything is

double OndemandControlPanelComponent::timesWidth() const
{
    const double speed = _speedButton ? _speedButton->width() + optimizeSize(3) : 0;
    // The times stand in two lines, current and scene time above, speed button and total below;
    // the wider line counts.
    return std::max(_currentTimeLabel->width() + _separateTimeLabel->width(), speed + _totalTimeLabel->width());
}

bool OndemandControlPanelComponent::hasTwoRows() const
{
    const double buttons = 3 * (gap() + optimizeSize(62)) + optimizeSize(10);
    const double right = timesWidth() + gap() + endButton->width() + gap();
    // In unscaled numbers, the buttons take 3 * (14 + 62) + 10 = 238, and times 200 wide with an
    // end button of 68 take 296. A width of 600 leaves 66, less than 150, so there are two rows;
    // 700 leaves 166, enough for one.
    return width() - buttons - right < optimizeSize(150);
}

double OndemandControlPanelComponent::barHeight() const
{
    // Until the labels exist there is nothing to measure, and the bar counts as one row.
    return PlayerBar::barHeight() * (_totalTimeLabel && hasTwoRows() ? 2 : 1);
}

void OndemandControlPanelComponent::layout()
{
    PlayerBar::layout();
    // This label is the last one addTimes() makes, after addButtons(), so its presence vouches for
    // all that is placed below. The speed button comes later and is tested in placeSpeed().
    if (!_totalTimeLabel || width() <= 0)
        return;
    const bool isNarrow = hasTwoRows();
    // The height of a single row is meant, hence the base class's barHeight() and not the
    // override, which is already doubled here.
    const double top = isNarrow ? PlayerBar::barHeight() : 0;  // of the buttons' row

    const double endTop = top + optimizeSize(17.5);
    endButton->setPosition(width() - gap() - endButton->width(), endTop);
    const double timesRight = endButton->x() - gap();
    const double timesHeight = _currentTimeLabel->height() + _totalTimeLabel->height();
    // Centres the two lines of text on the end button: 41 high beside a button of 45, they start 2
    // below its top.
    const double timesTop = endTop + (endButton->height() - timesHeight) / 2;
    _separateTimeLabel->setPosition(timesRight - _separateTimeLabel->width(),
                                    timesTop + _currentTimeLabel->height() - _separateTimeLabel->height());
    _currentTimeLabel->setPosition(_separateTimeLabel->x() - _currentTimeLabel->width(), timesTop);
    _totalTimeLabel->setPosition(timesRight - _totalTimeLabel->width(), timesTop + _currentTimeLabel->height());

    const double buttonsRight = timesRight - timesWidth() - optimizeSize(10);
    // With 158 left up to buttonsRight and a gap of 14, each of the three gets (158 - 14) / 3 = 48
    // instead of 62. The next line moves them down by half the difference, 7, to keep their
    // middle.
    const double size = std::min(optimizeSize(62), (buttonsRight - gap()) / 3);  // phones have less room than they need
    const double buttonTop = top + optimizeSize(11) + (optimizeSize(62) - size) / 2;
    for (const Button& button : {_playButton, _playHeadButton, _chapterListButton})
        button->setSize(size, size);
    _playButton->setPosition(gap(), buttonTop);
    _playHeadButton->setPosition(gap() + size, buttonTop);
    _chapterListButton->setPosition(buttonsRight - size, buttonTop);

    // In two rows the bar has the whole width above the buttons; in one it fits between the second
    // button and the chapter list button.
    const double barLeft = isNarrow ? gap() : _playHeadButton->x() + size + gap();
    const double barRight = (isNarrow ? width() : _chapterListButton->x()) - gap();
    placeTitle(barLeft, optimizeSize(8), barRight - barLeft);
    // On a very small width the right end can fall left of the left one, and a negative size is
    // avoided.
    _seekBar->setSize(std::max(0.0, barRight - barLeft), optimizeSize(28.3));
    _seekBar->setPosition(barLeft, optimizeSize(42));
    placeSpeed();
}

/// On the line of the total time, in front of it.
void OndemandControlPanelComponent::placeSpeed()
{
    if (!_speedButton)
        return;
    // Lines up with the current time if that leaves room, and otherwise moves left. With the
    // current time at 300, the total at 360 and a button of 53, 360 - 3 - 53 = 304 is enough, so
    // it stands at 300.
    const double x = std::min(_currentTimeLabel->x(), _totalTimeLabel->x() - optimizeSize(3) - _speedButton->width());
    _speedButton->setPosition(x, _totalTimeLabel->y() + _totalTimeLabel->textMiddle() - _speedButton->height() / 2);
}

}  // namespace aulivo
