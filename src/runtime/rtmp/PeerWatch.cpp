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

bool PeerWatch::askWhetherGone()
{
    const auto now = Clock::now();
    tcp_info info{};
    socklen_t size = sizeof info;
    if (::getsockopt(_socket, IPPROTO_TCP, TCP_INFO, &info, &size) != 0)
        return false;  // the socket itself will tell

    // The system repeats lost bytes at ever longer intervals, minutes in the end. Linux can be told the longest since
    // 6.15, but would then also give up early on a peer that just takes nothing: so only while it repeats.
    constexpr int longestInterval = 44;  // TCP_RTO_MAX_MS
    constexpr int usualMs = 120'000;
    constexpr int shortMs = 3000;
    setOption(_socket, IPPROTO_TCP, longestInterval, info.tcpi_retransmits > 0 ? shortMs : usualMs);

    // Older systems never wait beyond the time-out set here: one that is always a little ahead keeps the intervals
    // short. They count it from the first loss since all was well, which may be outages ago.
    if (info.tcpi_ca_state == TCP_CA_Open)
        _allWell = now;
    constexpr std::chrono::milliseconds plenty = std::chrono::minutes(15);
    const std::chrono::milliseconds little(static_cast<int>(_patienceMs / 7));
    const bool isNextTooLong = info.tcpi_unacked > 0 && 2 * std::chrono::microseconds(info.tcpi_rto) > little;
    const auto timeOut = now - _allWell + (isNextTooLong ? little : plenty);
    setOption(_socket, IPPROTO_TCP, TCP_USER_TIMEOUT, static_cast<int>(timeOut / std::chrono::milliseconds(1)));
    return std::min(info.tcpi_last_ack_recv, info.tcpi_last_data_recv) > _patienceMs;
}

}  // namespace aulivo
