/*
 * Drives samples from a collector through a shared pool and an analyzer to a sender, with small
 * types whose results can be added up by hand. Counter makes 1, 2, 3 and so on, Summarizer reduces
 * the waiting samples to a Summary, and Recorder keeps what it is given. The sums thus show which
 * samples went into which sending. Collectors and senders act once when activated and then at
 * their intervals, so the order in which they are started matters.
 */
#include <gmock/gmock.h>

#include "clientAnalyzer/AggregateData.h"
#include "clientAnalyzer/ClientAnalyzerDataPoolEvent.h"
#include "clientAnalyzer/ClientAnalyzerManager.h"
#include "clientAnalyzer/ClientDataTimerCollector.h"
#include "clientAnalyzer/ClientDataTimerSender.h"
#include "support/waitFor.h"

namespace aulivo {
namespace {

using testing::letPass;

using ::testing::ElementsAre;

struct Sample : ClientAnalyzeCollectedData {
    explicit Sample(double value) : value(value) {}
    [[nodiscard]] double number() const override { return value; }
    double value;
};

// Adds nothing but a type of its own, as the pool files samples by their exact type.
struct SpecialSample final : Sample {
    using Sample::Sample;
};

struct Counter final : ClientDataTimerCollector {
    explicit Counter(double interval) : ClientDataTimerCollector(interval) {}
    Samples collect() override { return {make<Sample>(++count)}; }
    using ClientDataTimerCollector::poolData;
    int count = 0;
};

struct Summary final : ClientAnalyzeSendData {
    Summary(const DataPoolDataSet& datas, AggregateData aggregate, double sum)
        : ClientAnalyzeSendData(datas.collectedPeriod()), aggregate(aggregate), sum(sum)
    {
    }
    AggregateData aggregate;
    double sum;
};

struct Summarizer final : ClientDataAnalyzer {
    // Sample is named twice on purpose: the samples 2 and 3 must still add up to 5 and not be
    // counted double. An interval of 0 makes the analyzer ready at each sending.
    explicit Summarizer(double interval = 0) : ClientDataAnalyzer({typeid(Sample), typeid(Sample)}, interval) {}
    Result analyze(const DataPoolDataSet& datas) override
    {
        const DataPoolData data = datas.getData(typeid(Sample));
        // Returning null means that there is nothing to send, so an empty pool leaves no zero
        // among the recorded sums.
        if (sendsOnlySums && data.datas.empty())
            return nullptr;
        return make<Summary>(datas, AggregateData{average(data), max(data), min(data), sd(data)}, summary(data));
    }
    bool sendsOnlySums = true;
};

struct Recorder final : ClientDataTimerSender {
    explicit Recorder(double interval, const Analyzer& analyzer)
        : ClientDataTimerSender(interval, std::vector<Analyzer>{analyzer})
    {
    }
    void send(const Records& datas) override
    {
        // The cast holds because the one analyzer, a Summarizer, makes no records but Summary.
        for (const auto& record : datas)
            sent.push_back(std::static_pointer_cast<Summary>(record));
    }
    [[nodiscard]] std::vector<double> sums() const
    {
        std::vector<double> sums;
        for (const auto& summary : sent)
            sums.push_back(summary->sum);
        return sums;
    }
    std::vector<std::shared_ptr<Summary>> sent;
};

class PipelineTest : public ::testing::Test {
protected:
    std::shared_ptr<Counter> counter = make<Counter>(1000);
};

TEST_F(PipelineTest, collectsAndSendsAtOnceAndThenEveryInterval)
{
    const auto recorder = make<Recorder>(2500, make<Summarizer>());
    // Collecting starts first, so sample 1 already waits when the sender acts at once. Samples 2
    // and 3 follow at 1000 and 2000 ms and leave together at 2500, with a period of 1000 ms
    // between them.
    ClientAnalyzerManager::startCollect(counter);
    ClientAnalyzerManager::startSend(recorder);
    letPass(2500);
    EXPECT_THAT(recorder->sums(), ElementsAre(1, 2 + 3));
    EXPECT_EQ(recorder->sent.back()->collectedPeriod().to()->epochMs -
                  recorder->sent.back()->collectedPeriod().from()->epochMs,
              1000);

    // A second start makes sample 4 at once and sets the interval back, so 999 ms later there is
    // no fifth.
    ClientAnalyzerManager::startCollect(counter);  // begins anew
    letPass(999);
    EXPECT_EQ(counter->count, 4);
    ClientAnalyzerManager::removeCollector(counter);
    letPass(10'000);
    EXPECT_EQ(counter->count, 4);
    EXPECT_THAT(recorder->sums(), ElementsAre(1, 5, 4));
}

TEST_F(PipelineTest, losesWhatIsMadeWhileFrozenAndKeepsWhatWaited)
{
    const auto recorder = make<Recorder>(1500, make<Summarizer>());
    EXPECT_FALSE(counter->poolData(make<Sample>(100))) << "it isn't active yet";
    // Here the sender starts first and finds nothing, so sample 1 is still waiting when everything
    // is stopped.
    ClientAnalyzerManager::startSend(recorder);
    ClientAnalyzerManager::startCollect(counter);
    ClientAnalyzerManager::stop();
    letPass(5000);
    EXPECT_FALSE(counter->poolData(make<Sample>(100)));
    EXPECT_TRUE(recorder->sent.empty());
    ClientAnalyzerManager::restart();
    // On the restart the waiting 1 is sent before the collector makes 2. Sample 3 follows at 1000
    // ms, and the sending at 1500 ms takes both. A refused 100 would show in the sums.
    letPass(2500);
    EXPECT_THAT(recorder->sums(), ElementsAre(1, 2 + 3));
}

TEST_F(PipelineTest, analyzersLeaveSamplesAloneUntilTheirIntervalHasPassed)
{
    const auto recorder = make<Recorder>(100'000, make<Summarizer>(10'000));
    recorder->activate();
    counter->activate();
    letPass(1000);
    // The sending itself succeeds, but the analyzer's ten seconds are not over, so samples 1 and 2
    // stay in the pool. Passing true overrides that interval, though not a deactivated sender.
    EXPECT_TRUE(recorder->sendNow());
    EXPECT_TRUE(recorder->sent.empty());
    recorder->sendNow(true);
    EXPECT_THAT(recorder->sums(), ElementsAre(1 + 2));
    recorder->deactivate();
    EXPECT_FALSE(recorder->sendNow(true));
}

TEST_F(PipelineTest, tellsOnceWhenTooManySamplesWaitAndOnceWhenNotAnyMore)
{
    QStringList told;
    const auto dispatcher = ClientAnalyzerManager::eventDispatcher();
    dispatcher->addEventListener(ClientAnalyzerDataPoolEvent::OVER_DATA_COUNT,
                                 [&](const ClientAnalyzerDataPoolEvent& event) {
                                     told.append(u"over %1"_s.arg(event.count()));
                                     // Pools another sample while the event is being handled: the
                                     // count is then 4, but the listener must not be called again.
                                     counter->poolData(make<SpecialSample>(0));
                                 });
    dispatcher->addEventListener(
        ClientAnalyzerDataPoolEvent::UNDER_DATA_COUNT,
        [&](const ClientAnalyzerDataPoolEvent& event) { told.append(u"under %1"_s.arg(event.count())); });
    ClientAnalyzerManager::setThresholdCollectedCount(3);
    counter->activate();
    letPass(3000);
    EXPECT_EQ(told, QStringList{"over 3"});
    // Takes the four samples of the counter and leaves the SpecialSample, hence "under 1".
    ClientAnalyzerManager::deleteData(typeid(Sample));
    EXPECT_EQ(told, (QStringList{"over 3", "under 1"})) << "samples of derived classes are others";
    ClientAnalyzerManager::deleteDataAll();
    // A threshold of 0 turns the events off; the samples of the next nine seconds would otherwise
    // pass 3 again.
    ClientAnalyzerManager::setThresholdCollectedCount(0);
    letPass(9000);
    EXPECT_EQ(told.size(), 2);
}

TEST_F(PipelineTest, reducesSamplesToStatistics)
{
    const auto analyzer = make<Summarizer>();
    // An empty pool now yields a Summary too, which shows statistics without data and a period
    // without a beginning.
    analyzer->sendsOnlySums = false;
    const auto recorder = make<Recorder>(1000, analyzer);
    recorder->activate();
    EXPECT_FALSE(recorder->sent.back()->aggregate.hasData());
    EXPECT_FALSE(recorder->sent.back()->collectedPeriod().from());

    counter->activate();
    recorder->sendNow();  // without the sample that it made at once
    for (const int value : {3, 1, 4, 2})
        counter->poolData(make<Sample>(value));
    recorder->sendNow();
    const AggregateData& all = recorder->sent.back()->aggregate;
    EXPECT_EQ(all.average, 2.5);
    EXPECT_EQ(all.max, 4);
    EXPECT_EQ(all.min, 1);
    // The squared distances from 2.5 add up to 5. Divided by all four samples, not by three, that
    // is 1.25, whose root is 1.118.
    EXPECT_EQ(all.sd, 1.118033988749895);
}

}  // namespace
}  // namespace aulivo
