/*
 * Gets a Wayland activation token for one of our windows and puts it into the environment, where
 * programs started afterwards find it. The questions go over Qt's connection, but their answers
 * land in a private event queue, so waiting for them dispatches nothing that belongs to Qt. First
 * the registry yields the activation object, then a keyboard made for the purpose yields the
 * serial of the focus, and with both the token is asked for. Each step ends in a roundtrip, as the
 * next one needs its result.
 */
#include "runtime/platform/WaylandFront.h"

#include <qpa/qplatformnativeinterface.h>
#include <unistd.h>

#include <QGuiApplication>
#include <QWindow>
#include <memory>
#include <string_view>

// Made from the protocol's description
#include "xdg-activation.h"
// Its code is for C, and needs these declarations
#include "xdg-activation.c"

namespace aulivo::waylandFront {
namespace {

struct Release {
    void operator()(wl_event_queue* queue) const { wl_event_queue_destroy(queue); }
    void operator()(wl_registry* registry) const { wl_registry_destroy(registry); }
    void operator()(wl_keyboard* keyboard) const { wl_keyboard_release(keyboard); }
    void operator()(xdg_activation_v1* office) const { xdg_activation_v1_destroy(office); }
    void operator()(xdg_activation_token_v1* question) const { xdg_activation_token_v1_destroy(question); }
};

template <class Thing>
using Own = std::unique_ptr<Thing, Release>;

/// Has a queue of its own for the desktop's answers: what else comes while we wait for them is left to Qt.
class Question {
public:
    // The queue is made from _display, so _display has to stay declared before _answers.
    explicit Question(QPlatformNativeInterface& qt)
        : _qt(qt), _display(find<wl_display>("wl_display")), _answers(wl_display_create_queue(_display))
    {
    }

    QByteArray askFor(QWindow& window)
    {
        const auto office = findOffice();
        if (!office)
            return {};
        static constexpr xdg_activation_token_v1_listener listener{
            .done = [](void* leave, xdg_activation_token_v1*, const char* name) {
                *static_cast<QByteArray*>(leave) = name;
            }};
        // Stands before the question, so that it outlives the proxy whose listener writes to it.
        QByteArray leave;
        // New proxies inherit the queue of the one that makes them: this one has ours from the
        // office, and that from the registry. Otherwise the roundtrip below wouldn't dispatch its
        // "done".
        const Own<xdg_activation_token_v1> question(xdg_activation_v1_get_activation_token(office.get()));
        xdg_activation_token_v1_add_listener(question.get(), &listener, &leave);
        // With 0 no serial is set, and the desktop decides without a sign of focus.
        if (const std::uint32_t moment = momentOfFocus())
            xdg_activation_token_v1_set_serial(question.get(), moment, find<wl_seat>("wl_seat"));
        xdg_activation_token_v1_set_surface(question.get(),
                                            static_cast<wl_surface*>(_qt.nativeResourceForWindow("surface", &window)));
        // Serial and surface count only if they are set before the commit.
        xdg_activation_token_v1_commit(question.get());
        waitForAnswers();
        return leave;
    }

private:
    // Qt hands out untyped pointers, so nothing checks that Thing fits the name.
    template <class Thing>
    Thing* find(const QByteArray& name) const
    {
        return static_cast<Thing*>(_qt.nativeResourceForIntegration(name));
    }

    /// What it makes answers in our queue.
    template <class Thing, class Make>
    auto ask(Thing* thing, Make make) const
    {
        // The queue is set on a wrapper, not on Qt's own proxy, whose events would else move to
        // our queue. What the wrapper makes is in our queue from its first moment, so no early
        // answer can slip into another one.
        auto* const asked = static_cast<Thing*>(wl_proxy_create_wrapper(thing));
        wl_proxy_set_queue(reinterpret_cast<wl_proxy*>(asked), _answers.get());
        auto* const made = make(asked);
        wl_proxy_wrapper_destroy(asked);
        return Own<std::remove_pointer_t<decltype(made)>>(made);
    }

    void waitForAnswers() const { wl_display_roundtrip_queue(_display, _answers.get()); }

    /// None: the desktop gives no leaves.
    Own<xdg_activation_v1> findOffice() const
    {
        // The server names each global in its own event, so the callback runs many times within
        // one roundtrip and binds only the one whose name fits. The office outlives the registry
        // that it was bound from.
        static constexpr wl_registry_listener listener{
            .global =
                [](void* office, wl_registry* registry, std::uint32_t number, const char* what, std::uint32_t) {
                    if (const auto& interface = xdg_activation_v1_interface; std::string_view(what) == interface.name)
                        static_cast<Own<xdg_activation_v1>*>(office)->reset(
                            static_cast<xdg_activation_v1*>(wl_registry_bind(registry, number, &interface, 1)));
                },
            .global_remove = [](void*, wl_registry*, std::uint32_t) {}};
        const auto registry = ask(_display, wl_display_get_registry);
        Own<xdg_activation_v1> office;
        wl_registry_add_listener(registry.get(), &listener, &office);
        waitForAnswers();
        return office;
    }

    /// A sign that the user is in our window; none: somewhere else, or without a keyboard. A click is one only as long
    /// as the button is down.
    std::uint32_t momentOfFocus() const
    {
        // The descriptor of the keymap belongs to whoever receives it, and would leak if it
        // weren't closed here. Of the other events just "enter" matters, for its serial.
        static constexpr wl_keyboard_listener listener{
            .keymap = [](void*, wl_keyboard*, std::uint32_t, int file, std::uint32_t) { close(file); },
            .enter = [](void* moment, wl_keyboard*, std::uint32_t serial, wl_surface*,
                        wl_array*) { *static_cast<std::uint32_t*>(moment) = serial; },
            .leave = [](void*, wl_keyboard*, std::uint32_t, wl_surface*) {},
            .key = [](void*, wl_keyboard*, std::uint32_t, std::uint32_t, std::uint32_t, std::uint32_t) {},
            .modifiers = [](void*, wl_keyboard*, std::uint32_t, std::uint32_t, std::uint32_t, std::uint32_t,
                            std::uint32_t) {},
            .repeat_info = [](void*, wl_keyboard*, std::int32_t, std::int32_t) {}};
        // Asking a seat that never had a keyboard for one is a protocol error, which would end the
        // connection that Qt uses, too.
        if (!find<wl_keyboard>("wl_keyboard"))
            return 0;
        // Qt's keyboard has had its "enter" long ago. A new one is told of the present focus, if
        // that is in one of our windows.
        const auto keyboard = ask(find<wl_seat>("wl_seat"), wl_seat_get_keyboard);
        std::uint32_t moment = 0;
        wl_keyboard_add_listener(keyboard.get(), &listener, &moment);
        waitForAnswers();
        return moment;
    }

    QPlatformNativeInterface& _qt;
    wl_display* _display;
    Own<wl_event_queue> _answers;
};

}  // namespace

void findLeave(QWindow* window)
{
    // Without a Wayland display, as on X11, there is nobody to ask.
    auto* const qt = QGuiApplication::platformNativeInterface();
    if (!window || !qt || !qt->nativeResourceForIntegration("wl_display"))
        return;
    // An empty answer leaves the environment as it was.
    if (const QByteArray leave = Question(*qt).askFor(*window); !leave.isEmpty())
        qputenv(leaveName, leave);
}

}  // namespace aulivo::waylandFront
