/*
 * Feeds messages to the chat component in a window and measures the processor time at a steady
 * rate and the memory that many messages add. receiveMessage() hands them to the event dispatcher
 * directly, so they don't pass through the service, which is there for the seminar. ShownChat
 * keeps service, member, window and chat together and clears them up on each way out. Both
 * benchmarks put messages into the chat before they measure.
 */
#include "PlayedService.h"
#include "components/chat/LiveTextChatComponent.h"
#include "data/chat/RemoteChatMessageCollection.h"
#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "member/Member.h"
#include "mobile/MobileStage.h"
#include "runtime/Processor.h"
#include "runtime/display/StageWindow.h"
#include "runtime/time/Timer.h"
#include "support/waitFor.h"

#include <benchmark/benchmark.h>

namespace aulivo {
namespace {

/// As long as the service allows.
void receiveMessage()
{
    static int number = 0;
    // The number makes each text different. The sentence has 23 characters, so 20 of them make
    // 460, which left(400) cuts to exactly 400 with the number in front.
    const QString text = QString::number(++number) + u" Is this what you mean?"_s.repeated(20);
    const auto message = Value::record({{"senderName", "Ben"}, {"message", text.left(400)}, {"publicFlag", true}});
    LiveRemoteEventDispatcher::getInstance()->dispatchEvent(
        make<RemoteEvent>(RemoteEvent::ACCEPT_CHAT_MESSAGE, RemoteChatMessageCollection::create(message)));
}

/// The chat of a seminar in a window of its own.
struct ShownChat {
    ShownChat()
    {
        member.login();
        member.join();
        isInRoom = testing::waitFor([&] { return member.isInRoom(); });
        chat = make<LiveTextChatComponent>();
        stage->addChild(chat);
        chat->setSize(400, 600);
        window.resize(400, 600);
        window.show();
    }
    // This body runs before the fields are destroyed, so the member leaves while the service is
    // still there.
    ~ShownChat()
    {
        chat->destroy();
        (void)testing::Member::leave();
    }

    PlayedService service;
    testing::Member member{service.gateway};
    bool isInRoom;
    std::shared_ptr<Stage> stage = make<Stage>(400, 600);
    StageWindow window{stage};
    std::shared_ptr<LiveTextChatComponent> chat;
};

void chatFast(benchmark::State& state)
{
    const ShownChat shown;
    if (!shown.isInRoom)
        return state.SkipWithError("no seminar");
    // A message every 50 ms makes the promised 20 a second; the 3000 ms below bring about 60 of
    // them before the measuring.
    const auto source = make<Timer>(50);
    source->addEventListener(Timer::timer, [](Event&) { receiveMessage(); });
    source->start();
    testing::letPass(3000);  // until the window is full
    for ([[maybe_unused]] auto _ : state) {
        constexpr int seconds = 5;
        state.counters["percentOfCore"] = 100 * processor::workWhilePassing(seconds * 1000) / seconds;
    }
}
BENCHMARK(chatFast)->Iterations(1)->Unit(benchmark::kSecond);

void chatLong(benchmark::State& state)
{
    const ShownChat shown;
    if (!shown.isInRoom)
        return state.SkipWithError("no seminar");
    const auto receive = [](int count) {
        for (int i = 0; i < count; ++i) {
            receiveMessage();
            // Gives the component a turn at messages 0, 20, 40 and so on, instead of the whole
            // batch at once.
            if (i % 20 == 0)
                testing::letPass(0);
        }
        testing::letPass(100);
    };
    // What the chat takes up with its first messages is thus part of before and not of the
    // difference.
    receive(200);
    const double before = processor::megabytesInUse();
    for ([[maybe_unused]] auto _ : state)
        receive(10'000);
    state.counters["megabytes"] = processor::megabytesInUse() - before;
}
// One pass, as the promise is for 10,000 messages and further passes would add theirs.
BENCHMARK(chatLong)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace aulivo
