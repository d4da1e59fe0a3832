/*
 * Shows the chat of a recording, fed by a model of its own. Accepted messages are formatted and
 * gathered in _news, and the first of a batch asks for one call of showNews on the next frame,
 * which hands the batch to the base class. When the model begins anew, waiting and shown lines are
 * both dropped.
 */
#include "components/chat/OndemandTextChatComponent.h"

#include "ondemand/chat/OndemandTextChatComponentModel.h"
#include "ondemand/chat/OndemandTextChatComponentModelEvent.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

void OndemandTextChatComponent::initialize()
{
    TextChatComponent::initialize();
    _model = make<OndemandTextChatComponentModel>();
    _model->addEventListener(TextChatComponentModelEvent::DID_ACCEPT_CHAT_MESSAGE,
                             {this, &OndemandTextChatComponent::didAcceptMessage});
    _model->addEventListener(OndemandTextChatComponentModelEvent::DID_INIT_CHAT_MESSAGE,
                             {this, &OndemandTextChatComponent::begin});
}

void OndemandTextChatComponent::destroy()
{
    _model->destroy();
    TextChatComponent::destroy();
}

void OndemandTextChatComponent::begin()
{
    _news.clear();
    clearLines();
}

void OndemandTextChatComponent::didAcceptMessage(TextChatComponentModelEvent& event)
{
    const auto message = event.value().toObject<ChatMessageData>();
    if (!message)
        return;
    const QString line = nameOf(*message) + u"&nbsp;:&nbsp;"_s + textOf(*message);
    // The test has to come before the append: an empty list means that no call is pending for this
    // batch.
    if (_news.isEmpty())
        Schedule::instance().onNextFrame(Callback<void()>(this, &OndemandTextChatComponent::showNews));
    _news.append(hasColourOfItsOwn(*message) ? message->startTag + line + message->closingTag : line);
}

void OndemandTextChatComponent::showNews()
{
    // If begin has emptied the batch meanwhile, no line is added.
    addLines(std::exchange(_news, {}));
}

void OndemandTextChatComponent::layout()
{
    TextChatComponent::layout();
    if (_model)
        placeHistory(width(), height());
}

}  // namespace aulivo
