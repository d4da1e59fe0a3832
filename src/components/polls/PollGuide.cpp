#include "components/polls/PollGuide.h"

#include "business/polls/LiveQuickEnqueteDataManager.h"
#include "components/polls/LiveQuickEnquetePopoverViewContent.h"

namespace aulivo {

using Told = QuickEnqueteDataManagerEvent;
using Window = LiveQuickEnquetePopoverViewContent;

namespace {

/// One that is covered stays so.
void open()
{
    if (!Window::isOpen())
        Window::show();
}

}  // namespace

void PollGuide::initialize()
{
    _poll = LiveQuickEnqueteDataManager::getInstance();
    _poll->addEventListener(Told::DID_UPDATE_OPEN_QUICK_ENQUETE_STATUS, {this, &PollGuide::didUpdateOpen});
    _poll->addEventListener(Told::DID_UPDATE_QUICK_ENQUETE_IS_RECEIVING, {this, &PollGuide::didUpdateReceiving});
    didUpdateReceiving();
    didUpdateOpen();
}

void PollGuide::destroy()
{
    stopListening();
    Window::close();
}

void PollGuide::closeWithPoll()
{
    if (!_poll->isReceiving() && !_poll->isPublic())
        Window::close();
}

void PollGuide::didUpdateOpen()
{
    closeWithPoll();
    if (_poll->isPublic())
        open();
}

/// The last news of a poll: by now its buttons are known. A new poll can begin while the old one's results stand; it
/// gets a window of its own, which lies on top again.
void PollGuide::didUpdateReceiving()
{
    closeWithPoll();
    const Shown present{_poll->index(), _poll->questionLength(), _poll->useYesNo()};
    const bool isOutdated = std::exchange(_shown, present) != present && Window::isOpen();
    if (isOutdated)
        Window::close();
    if (isOutdated || _poll->isReceiving())
        open();
}

}  // namespace aulivo
