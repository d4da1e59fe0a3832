/*
 * Talks to the X server and its window manager over the connection that Qt already holds. The
 * public functions check that there is one; the helpers before them take it for granted, so a new
 * caller must check first. Reading a property waits for the server's answer, while messages and
 * drawing are only queued and need the flush at the end.
 */
#include "runtime/platform/XServer.h"

#include <xcb/xcb.h>

#include <QGuiApplication>
#include <QWindow>
#include <array>
#include <cstdlib>
#include <memory>
#include <optional>

#include <X11/Xlib.h>  // last: its macros are named as much else

namespace aulivo::xServer {
namespace {

constexpr std::uint32_t byUser = 2;  // where window managers ask who wishes something
constexpr std::uint32_t onAllDesktops = 0xFFFFFFFF;

xcb_connection_t* server()
{
    const auto* x = qGuiApp->nativeInterface<QNativeInterface::QX11Application>();
    return x ? x->connection() : nullptr;
}

struct Free {
    // XCB allocates its answers with malloc, so they must go back through free rather than delete.
    void operator()(void* answer) const { std::free(answer); }
};

template <class Answer>
std::unique_ptr<Answer, Free> own(Answer* answer)
{
    return std::unique_ptr<Answer, Free>(answer);
}

xcb_window_t root()
{
    return xcb_setup_roots_iterator(xcb_get_setup(server())).data->root;
}

xcb_atom_t atom(const QByteArray& name)
{
    const auto cookie = xcb_intern_atom(server(), false, name.size(), name.constData());
    const auto answer = own(xcb_intern_atom_reply(server(), cookie, nullptr));
    return answer ? answer->atom : xcb_atom_t(XCB_ATOM_NONE);
}

std::optional<std::uint32_t> read(xcb_window_t window, const QByteArray& property)
{
    const auto cookie = xcb_get_property(server(), false, window, atom(property), XCB_ATOM_CARDINAL, 0, 1);
    const auto answer = own(xcb_get_property_reply(server(), cookie, nullptr));
    // An absent property has format 0, and one of another type comes without a value, so both
    // count as unread.
    if (!answer || answer->format != 32 || xcb_get_property_value_length(answer.get()) < 4)
        return std::nullopt;
    return *static_cast<const std::uint32_t*>(xcb_get_property_value(answer.get()));
}

void tellWindowManager(xcb_window_t window, const QByteArray& wish, const std::array<std::uint32_t, 2>& details)
{
    xcb_client_message_event_t message{};
    message.response_type = XCB_CLIENT_MESSAGE;
    message.format = 32;
    message.window = window;
    message.type = atom(wish);
    std::copy(details.begin(), details.end(), message.data.data32);
    // Window managers listen on the root window through these masks; the message itself names the
    // window that is meant.
    xcb_send_event(server(), false, root(), XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT | XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY,
                   reinterpret_cast<const char*>(&message));
    xcb_flush(server());
}

}  // namespace

QByteArray display()
{
    const auto* x = qGuiApp->nativeInterface<QNativeInterface::QX11Application>();
    return QByteArray(x && x->display() ? DisplayString(x->display()) : nullptr);
}

void moveToPresentDesktop(const QWindow& window)
{
    if (!server())
        return;
    const auto id = static_cast<xcb_window_t>(window.winId());
    const auto there = read(id, "_NET_WM_DESKTOP");
    const auto here = read(root(), "_NET_CURRENT_DESKTOP");
    // An unknown desktop moves nothing. With the window on 2 and the user on 0, the message
    // carries 0 and the mark of a user's wish.
    if (there && here && there != here && there != onAllDesktops)
        tellWindowManager(id, "_NET_WM_DESKTOP", {*here, byUser});
}

void activate(const QWindow& window)
{
    if (server())
        tellWindowManager(static_cast<xcb_window_t>(window.winId()), "_NET_ACTIVE_WINDOW", {byUser, XCB_CURRENT_TIME});
}

void stretchEdges(const QWindow& window, QSize painted)
{
    if (!server())
        return;
    const auto id = static_cast<xcb_window_t>(window.winId());
    const auto width = static_cast<std::int16_t>(painted.width());
    const auto height = static_cast<std::int16_t>(painted.height());
    const std::uint32_t tellsOfHidden = 0;
    const xcb_gcontext_t context = xcb_generate_id(server());
    // Without this setting the server would answer each copy with exposure events on Qt's
    // connection.
    xcb_create_gc(server(), context, id, XCB_GC_GRAPHICS_EXPOSURES, &tellsOfHidden);
    xcb_copy_area(server(), id, id, context, width - 1, 0, width, 0, 1, height);
    // Runs second and one pixel wider, to fill the corner too: for 100 by 50, column 99 goes to
    // 100, then row 49 to 50 across 101 pixels. The server clips what falls outside the window.
    xcb_copy_area(server(), id, id, context, 0, height - 1, 0, height, width + 1, 1);
    xcb_free_gc(server(), context);
    xcb_flush(server());
}

}  // namespace aulivo::xServer
