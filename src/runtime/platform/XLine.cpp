/*
 * Speaks with an X server over a connection of its own and hands replies to callbacks instead of
 * waiting for them. Requests are queued with their sequence numbers; send() flushes them and
 * passes on what has come, and the notifier calls it again when the socket has more.
 */
#include "runtime/platform/XLine.h"

#include <xcb/xcbext.h>

#include "runtime/object/UncaughtErrors.h"

namespace aulivo {

XLine::XLine(const QByteArray& display)
{
    if (display.isEmpty())
        return;
    // Doesn't return null on failure, but a connection in an error state, which isOpen() asks for.
    _server.reset(xcb_connect(display.constData(), nullptr));
    if (!isOpen())
        return;
    _notifier = std::make_unique<QSocketNotifier>(xcb_get_file_descriptor(_server.get()), QSocketNotifier::Read);
    QObject::connect(_notifier.get(), &QSocketNotifier::activated, _notifier.get(), [this] { send(); });
}

XLine::~XLine() = default;

bool XLine::isOpen() const
{
    return _server && xcb_connection_has_error(_server.get()) == 0;
}

xcb_window_t XLine::root() const
{
    return xcb_setup_roots_iterator(xcb_get_setup(_server.get())).data->root;
}

// Needs a line that was open once. Each round flushes again, so requests made by a listener or an
// answer go out as well.
void XLine::send()
{
    // Sending may read, too: what came by it wakes nobody up later.
    do
        xcb_flush(_server.get());
    while (hearEvent() || hearAnswer());
    // The socket of a broken connection stays readable and would wake us without end.
    if (!isOpen())
        _notifier->setEnabled(false);
}

void XLine::watch(xcb_window_t window, std::uint32_t events)
{
    xcb_change_window_attributes(server(), window, XCB_CW_EVENT_MASK, &events);
}

void XLine::askForWindows(const std::function<void(std::span<const xcb_window_t> all)>& answered)
{
    ask<xcb_query_tree_reply_t>(xcb_query_tree(server(), root()), [answered](const auto& tree) {
        answered({xcb_query_tree_children(&tree), tree.children_len});
    });
}

void XLine::askForNames(xcb_window_t window, const std::function<void(std::string_view names)>& answered)
{
    // Counted in units of four bytes: 16 make 64 bytes, and longer names are cut there.
    constexpr std::uint32_t longest = 16;
    ask<xcb_get_property_reply_t>(
        xcb_get_property(server(), false, window, XCB_ATOM_WM_CLASS, XCB_ATOM_STRING, 0, longest),
        [answered](const auto& answer) {
            answered({static_cast<const char*>(xcb_get_property_value(&answer)), answer.value_len});
        });
}

bool XLine::hearEvent()
{
    const std::unique_ptr<Event, Release> event(xcb_poll_for_event(_server.get()));
    if (event && _listener)
        UncaughtErrors::guard([&] { _listener(*event); });
    return event != nullptr;
}

bool XLine::hearAnswer()
{
    void* answer = nullptr;
    xcb_generic_error_t* refusal = nullptr;
    if (_questions.empty() || !xcb_poll_for_reply(_server.get(), _questions.front().number, &answer, &refusal))
        return false;
    const std::unique_ptr<void, Release> answerEnds(answer);
    const std::unique_ptr<void, Release> refusalEnds(refusal);
    // Taken off the queue before it is called, or an answer that calls send() would meet its own
    // question again.
    const auto question = std::move(_questions.front());
    _questions.pop_front();
    if (answer)
        UncaughtErrors::guard([&] { question.answered(answer); });
    return true;
}

}  // namespace aulivo
