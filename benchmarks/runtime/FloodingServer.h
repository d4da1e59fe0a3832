#pragma once

#include <QString>
#include <atomic>
#include <future>
#include <thread>

namespace aulivo {

/// Takes one client, answers it by rote and floods its first stream with small data messages. Works on a thread of its
/// own, so that the client's work can be told from it.
class FloodingServer {
public:
    FloodingServer();
    ~FloodingServer();  ///< the client must have gone

    [[nodiscard]] QString uri() const { return u"rtmp://127.0.0.1:%1/live"_s.arg(_port); }

private:
    void run(std::promise<int> port) const;

    std::thread _thread;
    int _port = 0;
};

}  // namespace aulivo
