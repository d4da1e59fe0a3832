#pragma once

#include <memory>
#include <vector>

namespace aulivo {

class HttpExchange;
class Timer;

/// Who wants to see what is fetched. The first come first.
enum class Urgency {
    Awaited,  ///< somebody, now
    Ahead,    ///< probably somebody, next
    Aside,    ///< nobody waits for it
    Forgone,  ///< somebody has turned away: it may still come, but gives way for good
};

/// What is looked at comes first. All else is fetched one by one, while nothing is awaited. What is underway by then
/// gives way after a moment, so that nothing is lost on a fast line, and goes on later. What hangs keeps nobody
/// waiting.
class RightOfWay {
public:
    static std::shared_ptr<RightOfWay> instance();

    RightOfWay();
    void enter(HttpExchange& one);  ///< also when its urgency has changed
    void leave(HttpExchange& one);

private:
    void lookIn(double ms);  ///< if there is anything that may have to wait
    void look();

    std::vector<HttpExchange*> _all;  // the most urgent first, then the oldest
    std::shared_ptr<Timer> _nextLook;
};

}  // namespace aulivo
