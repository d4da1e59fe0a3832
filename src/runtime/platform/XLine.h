#pragma once

#include <xcb/xcb.h>

#include <QSocketNotifier>
#include <deque>
#include <span>
#include <string_view>

namespace aulivo {

/// A line to an X server beside that of Qt. Nobody waits for the server: where it hangs, the client goes on.
class XLine final {
public:
    using Event = xcb_generic_event_t;

    explicit XLine(const QByteArray& display);  ///< without a name the line stays dead
    ~XLine();
    XLine(const XLine&) = delete;
    XLine& operator=(const XLine&) = delete;

    [[nodiscard]] bool isOpen() const;
    [[nodiscard]] xcb_connection_t* server() const { return _server.get(); }
    [[nodiscard]] xcb_window_t root() const;

    /// What was asked or told. Answers and listeners need not care.
    void send();
    void listen(std::function<void(const Event&)> listener) { _listener = std::move(listener); }

    /// What is refused has no answer.
    template <class Answer, class Question>
    void ask(Question question, std::function<void(const Answer&)> answered)
    {
        _questions.push_back({question.sequence, [answered = std::move(answered)](const void* answer) {
                                  answered(*static_cast<const Answer*>(answer));
                              }});
    }

    /// The listener hears what happens to it, or a refusal if it has gone already.
    void watch(xcb_window_t window, std::uint32_t events);
    static constexpr std::uint8_t refusal = 0;  ///< a type of events, beside those that the library names

    void askForWindows(const std::function<void(std::span<const xcb_window_t> all)>& answered);
    /// What a window and its program are called, each with a zero behind it. Many windows have no names.
    void askForNames(xcb_window_t window, const std::function<void(std::string_view names)>& answered);

private:
    struct Question {
        unsigned number;
        std::function<void(const void*)> answered;
    };
    struct Release {
        void operator()(xcb_connection_t* server) const { xcb_disconnect(server); }
        void operator()(void* message) const { std::free(message); }
    };

    bool hearEvent();
    bool hearAnswer();

    std::unique_ptr<xcb_connection_t, Release> _server;
    std::unique_ptr<QSocketNotifier> _notifier;
    std::function<void(const Event&)> _listener;
    std::deque<Question> _questions;  // in the order of their answers
};

}  // namespace aulivo
