#pragma once

#include "checker/CheckerCore.h"
#include "checker/CheckerCoreEvent.h"
#include "data/settings/CheckerDefine.h"
#include "runtime/object/Error.h"
#include "runtime/object/Singletons.h"
#include "service/net/PlayedHosts.h"
#include "service/net/TestCertificate.h"
#include "service/seminar/Seminar.h"
#include "support/waitFor.h"

namespace aulivo::testing {

/// A network with the service at its end, and a check of it.
class CheckedNetwork {
public:
    CheckedNetwork()
    {
        service::TestCertificate::instance()->trust();
        seminar.networkCheck().set("imageHttpUrl", "http://127.0.0.1/check/picture.png");
        seminar.networkCheck().set("imageHttpsUrl", "https://127.0.0.1/check/picture.png");
        core->addEventListener(CheckerCoreEvent::WILL_START_STREAMING_TEST,
                               {ears.get(), [this] { isStreaming = true; }});
        core->addEventListener(CheckerCoreEvent::DID_FINISH_ALL_TEST,
                               {ears.get(), [this](const CheckerCoreEvent& event) { result = event.resultData(); }});
    }
    ~CheckedNetwork() { Singletons::clear(); }
    CheckedNetwork(const CheckedNetwork&) = delete;
    CheckedNetwork& operator=(const CheckedNetwork&) = delete;

    void prepareStreams()
    {
        auto& check = seminar.networkCheck();
        check.makeStreams();
        if (!waitFor([&] { return check.hasStreams(); }))
            throw Error("The streams of the check could not be made.");
    }

    /// With what the user finds chosen.
    void start()
    {
        CheckerDefine::createWithObject(seminar.networkCheck().settings());
        core->run(256, 2.3, 0.3, 2);
    }

    /// No longer than the check takes.
    void pass(double seconds)
    {
        (void)waitFor([this] { return result != nullptr; }, 1000 * seconds);
    }

    void passUntilStreaming()
    {
        constexpr double latestMs = 20'000;  // where only the last way is open
        if (!waitFor([this] { return isStreaming; }, latestMs))
            throw Error("The stability test does not begin.");
    }

    service::Seminar seminar;
    service::PlayedHosts hosts{seminar.server().port()};
    std::shared_ptr<CheckerCore> core = CheckerCore::getInstance();
    std::shared_ptr<CheckerResultData> result;  ///< once the check is over
    bool isStreaming = false;                   ///< the stability test has begun

private:
    std::shared_ptr<Object> ears = make<Object>();
};

}  // namespace aulivo::testing
