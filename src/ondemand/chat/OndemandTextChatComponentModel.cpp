/*
 * Keeps a view's chat in step with the clock of a recording. When the clock goes forward, the
 * cursor hands out the messages due by the event's scene and time, and each is accepted into the
 * base model. A change of scene or a step back empties the list first and then fills it again by
 * the same path.
 */
#include "ondemand/chat/OndemandTextChatComponentModel.h"

#include "data/settings/OndemandDefine.h"
#include "ondemand/chat/OndemandTextChatComponentModelEvent.h"
#include "ondemand/timeline/OndemandTimelineManager.h"

namespace aulivo {

using Self = OndemandTextChatComponentModel;

void OndemandTextChatComponentModel::initialize()
{
    using Clock = OndemandTimelineManagerEvent;
    TextChatComponentModel::initialize();
    // Settings made before this model won't be announced to it again, so they are taken at once;
    // the observer covers later ones.
    if (OndemandDefine::initialized())
        takeSettings();
    defaultCenter()->addObserver({this, [this] { takeSettings(); }}, OndemandDefine::nDidInitialize);
    _clock = OndemandTimelineManager::getInstance();
    _clock->addEventListener({Clock::DID_CHANGE_TIMELINE, Clock::DID_SEEK_NEXT_TIMELINE}, {this, &Self::advance});
    _clock->addEventListener({Clock::DID_CHANGE_SCENE, Clock::DID_SEEK_PREV_TIMELINE}, {this, &Self::beginAnew});
}

void OndemandTextChatComponentModel::takeSettings()
{
    setMaxPreservedMessageLength(
        static_cast<std::uint32_t>(OndemandDefine::getInstance()->maxPreservedChatMessageLength()));
}

void OndemandTextChatComponentModel::beginAnew(OndemandTimelineManagerEvent& event)
{
    _messages.beginAnew();
    clear();
    // Told between clearing and refilling, so a listener that empties its view here loses none of
    // the new messages.
    dispatchEvent(
        make<OndemandTextChatComponentModelEvent>(OndemandTextChatComponentModelEvent::DID_INIT_CHAT_MESSAGE));
    advance(event);
}

void OndemandTextChatComponentModel::advance(OndemandTimelineManagerEvent& event)
{
    const auto recording = OndemandData::getInstance();
    while (const auto message = _messages.take(recording->chatData, event.scene(), event.time()))
        accept(message->data);
}

}  // namespace aulivo
