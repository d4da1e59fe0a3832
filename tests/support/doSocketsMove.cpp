#include "support/doSocketsMove.h"

#include <linux/tcp.h>
#include <netinet/in.h>
#include <sys/ioctl.h>
#include <sys/socket.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <cstddef>
#include <vector>

#include "runtime/object/Error.h"

namespace aulivo::testing {
namespace {

enum State : std::uint8_t { Established = 1, SynSent = 2, FinWait1 = 4, FinWait2 = 5, Closed = 7, Listening = 10 };

struct Socket {
    int file = 0;
    tcp_info info{};
    std::uint16_t port = 0;
    std::uint16_t peerPort = 0;

    [[nodiscard]] bool isState(std::initializer_list<State> states) const
    {
        return std::ranges::find(states, info.tcpi_state) != states.end();
    }
};

template <class Ask>
std::uint16_t portOf(int file, Ask ask)
{
    sockaddr_in6 address{};  // either kind has its port at the same place
    socklen_t size = sizeof address;
    return ask(file, reinterpret_cast<sockaddr*>(&address), &size) == 0 ? address.sin6_port : 0;
}

std::vector<Socket> connections()
{
    constexpr int longestGap = 64;  // the system gives the lowest number that is free
    std::vector<Socket> found;
    for (int file = 0, gap = 0; gap < longestGap; ++file) {
        Socket socket{file};
        socklen_t size = sizeof socket.info;
        const bool isConnection = ::getsockopt(file, IPPROTO_TCP, TCP_INFO, &socket.info, &size) == 0;
        if (isConnection && size < offsetof(tcp_info, tcpi_snd_wnd) + sizeof socket.info.tcpi_snd_wnd)
            throw Error("The system doesn't tell enough of its sockets.");
        gap = isConnection || errno != EBADF ? 0 : gap + 1;
        if (!isConnection || socket.isState({Closed, Listening}))
            continue;
        socket.port = portOf(file, ::getsockname);
        socket.peerPort = portOf(file, ::getpeername);
        found.push_back(socket);
    }
    return found;
}

/// What comes behind these bytes waits as well, even the other end's farewell. Whoever does read has an event for them.
bool hasUnreadBytes(const Socket& socket)
{
    int bytes = 0;
    return ::ioctl(socket.file, FIONREAD, &bytes) == 0 && bytes > 0;
}

/// The system answers at once what it would else answer a little later, together with more.
void answerNow(const Socket& socket)
{
    constexpr int on = 1;
    ::setsockopt(socket.file, IPPROTO_TCP, TCP_QUICKACK, &on, sizeof on);
}

}  // namespace

bool doSocketsMove()
{
    const auto all = connections();
    return std::ranges::any_of(all, [&](const Socket& socket) {
        const auto peer = std::ranges::find_if(
            all, [&](const Socket& other) { return other.port == socket.peerPort && other.peerPort == socket.port; });
        if (socket.isState({SynSent}) && socket.info.tcpi_retransmits > 0)  // packets get lost there
            return false;
        if (peer == all.end())  // not accepted yet, or closed already
            return socket.isState({Established, SynSent, FinWait1, FinWait2}) && !hasUnreadBytes(socket);
        if (hasUnreadBytes(*peer))
            return false;
        const tcp_info& info = socket.info;
        if (info.tcpi_snd_wnd == 0)  // nobody reads there
            return false;
        if (info.tcpi_bytes_sent - info.tcpi_bytes_retrans > peer->info.tcpi_bytes_received)
            return true;
        const bool isEnding = socket.isState({FinWait1, FinWait2}) && peer->isState({Established});
        const bool hasMore = info.tcpi_notsent_bytes > 0;
        if (hasMore)
            answerNow(*peer);
        return isEnding || hasMore;
    });
}

}  // namespace aulivo::testing
