/*
 * Lists scenes and chapters as rows that seek when tapped. The rows are built once, in
 * initialize(), from the scene data and the playing order of that moment; after that the model's
 * updates change nothing but their highlight. A tap on a row asks the model to seek, and the
 * list's own click listener then announces the closing and hides it. layout() stacks the rows in a
 * content container that the scroll panel moves.
 */
#include "components/player/OndemandChapterListComponent.h"

#include "app/OndemandSizeUtil.h"
#include "components/player/ControlPanelEvent.h"
#include "ondemand/loading/OndemandData.h"
#include "ondemand/player/OndemandChapterListComponentModel.h"
#include "ondemand/player/PlayerControllerComponentModelEvent.h"
#include "ondemand/timeline/SceneOrderManager.h"
#include "runtime/input/PointerEvent.h"
#include "ui/QZScrollPanel.h"
#include "ui/parts.h"

namespace aulivo {

using OndemandSizeUtil::optimizeSize;

void OndemandChapterListComponent::initialize()
{
    HidableContainer::initialize();
    constexpr double DEFAULT_ALPHA = 0.9;
    showTweenOption = Tween{.alpha = DEFAULT_ALPHA, .seconds = 0.3, .easing = easing::easeInOutCubic};
    hideTweenOption = Tween{.alpha = 0, .seconds = 0.3, .easing = easing::easeInOutCubic};
    containment = Containment::Uncontained;
    setBackground(0x000000);
    setBackgroundBorder(2, 0xFFFFFF);
    setBackgroundCornerRadius(10);
    // It starts transparent and invisible, the state in which the hide tween would leave its
    // alpha, so that the first show has something to fade in from.
    setAlpha(0);
    setVisible(false);

    // The model has to exist before createChapterList(), which ends by asking it what plays.
    _model = make<OndemandChapterListComponentModel>();
    _model->addEventListener(PlayerControllerComponentModelEvent::DID_UPDATE_CHAPTER_INFO_DATA,
                             {this, &OndemandChapterListComponent::didUpdateChapterData});
    _content = make<QZContainer>();
    _content->setBackgroundVisible(false);
    _panel = parts::addScrollPanel(*this, _content);
    createChapterList();
    addEventListener(PointerEvent::click,
                     {this, [this] {
                          dispatchEvent(make<ControlPanelEvent>(ControlPanelEvent::WILL_HIDE_CHAPTER_LIST));
                          hide();
                      }});
}

void OndemandChapterListComponent::destroy()
{
    _model->destroy();
    _panel->destroy();
    HidableContainer::destroy();
}

void OndemandChapterListComponent::createChapterList()
{
    const auto scenes = OndemandData::getInstance()->sceneData.value_or(OndemandSceneData());
    const auto add = [this](const ChapterRow::Place& place) {
        const auto row = make<ChapterRow>(place);
        row->addEventListener(PointerEvent::click, {this, [this, place] {
                                                        // At alpha 0 the list has faded out, and a tap that
                                                        // still reaches a row must not move the playback.
                                                        if (alpha() > 0)
                                                            _model->seek(place.sceneIndex, place.time);
                                                    }});
        _content->addChild(row);
        _rows.push_back(row);
    };
    const auto order = SceneOrderManager::getInstance();
    for (int i = 0; i < order->sceneCount(); ++i) {
        // The loop counts places in the playing order; data and seeking use the original index. If
        // the original scene 2 plays first, i = 0 gives scene = 2.
        const int scene = order->getOriginIndex(i);
        add({.caption = scenes.title.value(scene), .sceneIndex = scene});
        // Chapters are numbered from 0 again in each scene, so a chapter is known only by its
        // scene and index together.
        int index = 0;
        for (const OndemandChapterData& chapter : scenes.chapter.at(scene))
            add({.isChapter = true,
                 .caption = chapter.title,
                 .sceneIndex = scene,
                 .chapterIndex = index++,
                 .time = chapter.time});
    }
    // Colours what plays already, without waiting for the model's next event.
    didUpdateChapterData();
}

void OndemandChapterListComponent::didUpdateChapterData()
{
    for (const auto& row : _rows) {
        const auto& place = row->place();
        const bool isPresentChapter = place.chapterIndex == _model->chapterIndex();
        // With chapter 1 of scene 2 playing, two rows light up: that of scene 2 itself and that of
        // its second chapter. Chapter 1 of another scene fails the first test.
        row->highlight(place.sceneIndex == _model->sceneIndex() && (!place.isChapter || isPresentChapter));
    }
}

void OndemandChapterListComponent::layout()
{
    HidableContainer::layout();
    // The base class may ask for a layout before initialize() has made the panel.
    if (!_panel || width() <= 0)
        return;
    _panel->setPosition(optimizeSize(5), optimizeSize(5));
    _panel->setSize(width() - optimizeSize(10), height() - optimizeSize(10));
    const double rowHeight = ChapterRow::rowHeight();
    // The content is as tall as all its rows, 12 rows making 12 times the row height, which gives
    // the panel its scrolling range.
    _content->setSize(_panel->width(), rowHeight * static_cast<double>(_rows.size()));
    double y = 0;
    for (const auto& row : _rows) {
        row->setPosition(0, y);
        row->setSize(_panel->width(), rowHeight);
        y += rowHeight;
    }
    _panel->update();
}

}  // namespace aulivo
