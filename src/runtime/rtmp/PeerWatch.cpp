#include "runtime/rtmp/PeerWatch.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

#include <algorithm>

namespace aulivo {
namespace {

void setOption(int socket, int level, int option, int value)
{
    ::setsockopt(socket, level, option, &value, sizeof value);
}

}  // namespace

PeerWatch::PeerWatch(int socket, double patienceMs) : _socket(socket), _patienceMs(patienceMs)
{
    // A peer with nothing to say still answers these. The system shall not give up on its own account.
    constexpr int mostQuestions = 100;
    const int secondsBetween = std::max(1, static_cast<int>(patienceMs / 1000 / 10));
    setOption(socket, SOL_SOCKET, SO_KEEPALIVE, 1);
    setOption(socket, IPPROTO_TCP, TCP_KEEPIDLE, secondsBetween);
    setOption(socket, IPPROTO_TCP, TCP_KEEPINTVL, secondsBetween);
    setOption(socket, IPPROTO_TCP, TCP_KEEPCNT, mostQuestions);
}

bool PeerWatch::isGone(double sinceLastMs)
{
    tcp_info info{};
    socklen_t size = sizeof info;
    if (::getsockopt(_socket, IPPROTO_TCP, TCP_INFO, &info, &size) != 0)
        return false;  // the socket itself will tell

    // The system repeats lost bytes at ever longer intervals, minutes in the end. It never waits beyond the time-out
    // set here, though: one that is always a little ahead keeps the intervals short.
    constexpr double longestIntervalMs = 15'000;
    const bool isRepeating = info.tcpi_retransmits > 0;
    if (isRepeating || _repeatingMs > 0) {
        _repeatingMs = isRepeating ? _repeatingMs + sinceLastMs : 0;
        setOption(_socket, IPPROTO_TCP, TCP_USER_TIMEOUT,
                  isRepeating ? static_cast<int>(_repeatingMs + longestIntervalMs) : 0);
    }
    return std::min(info.tcpi_last_ack_recv, info.tcpi_last_data_recv) > _patienceMs;
}

}  // namespace aulivo
