/*
 * Takes the samples of its classes out of the pool and has the derived class make one record of
 * them. Taking removes them, so a sample reaches one analysis at most. The static functions give
 * derived classes statistics over the samples' numbers.
 */
#include "clientAnalyzer/ClientDataAnalyzer.h"

#include <cmath>

#include "clientAnalyzer/AggregateData.h"
#include "clientAnalyzer/ClientDataPool.h"
#include "runtime/time/Clock.h"

namespace aulivo {
namespace {

/// Goes through all numbers, beginning with the first; one that is NaN makes the result NaN.
template <class Combine>
double reduce(const DataPoolData& data, Combine combine)
{
    if (data.datas.empty())
        return AggregateData::none;
    double result = data.datas.front()->number();
    for (std::size_t i = 1; i < data.datas.size(); ++i)
        result = combine(result, data.datas[i]->number());
    return result;
}

}  // namespace

ClientDataAnalyzer::ClientDataAnalyzer(const std::vector<std::type_index>& collectedDataClassList,
                                       double intervalMilliSec)
    : _intervalMilliSec(intervalMilliSec)
{
    // Drops duplicates, since the first getData of a class would leave nothing for a second.
    for (const std::type_index& type : collectedDataClassList) {
        if (std::ranges::find(_classes, type) == _classes.end())
            _classes.push_back(type);
    }
}

ClientDataAnalyzer::Result ClientDataAnalyzer::analyzeNow()
{
    // The first call always passes this check. With an interval of 1000 and a last analysis at
    // 5000, a call at 5999 gets nothing and one at 6000 goes on.
    if (_lastAnalysis && clock::now() - *_lastAnalysis < _intervalMilliSec)
        return nullptr;
    return analyzeForceNow();
}

ClientDataAnalyzer::Result ClientDataAnalyzer::analyzeForceNow()
{
    // Checked before anything is taken, so samples stay in the pool while the analyzer is
    // inactive.
    if (!isActive())
        return nullptr;
    // Starts the interval anew even if no record comes of it.
    _lastAnalysis = clock::now();
    DataPoolDataSet datas;
    for (const std::type_index& type : _classes)
        datas.addData(ClientDataPool::getData(type));
    const Result result = analyze(datas);
    report(ClientAnalyzerEvent::ANALYZE);
    return result;
}

void ClientDataAnalyzer::deleteData() const
{
    for (const std::type_index& type : _classes)
        ClientDataPool::deleteData(type);
}

double ClientDataAnalyzer::summary(const DataPoolData& data)
{
    return reduce(data, std::plus());
}

double ClientDataAnalyzer::average(const DataPoolData& data)
{
    // Without samples this is NaN divided by 0, which stays NaN.
    return summary(data) / static_cast<double>(data.datas.size());
}

double ClientDataAnalyzer::max(const DataPoolData& data)
{
    // A NaN in a is kept, and one in b makes the comparison false and is chosen, so it lasts to
    // the end.
    return reduce(data, [](double a, double b) { return std::isnan(a) || a > b ? a : b; });
}

double ClientDataAnalyzer::min(const DataPoolData& data)
{
    return reduce(data, [](double a, double b) { return std::isnan(a) || a < b ? a : b; });
}

double ClientDataAnalyzer::variance(const DataPoolData& data)
{
    // For 2, 4 and 9 the mean is 5, the squares add up to 9 + 1 + 16 = 26, and the result is about
    // 8.67. Without samples, 0 / 0 gives NaN.
    const double mean = average(data);
    double sum = 0;
    for (const auto& sample : data.datas)
        sum += (sample->number() - mean) * (sample->number() - mean);
    return sum / static_cast<double>(data.datas.size());
}

double ClientDataAnalyzer::sd(const DataPoolData& data)
{
    return std::sqrt(variance(data));
}

}  // namespace aulivo
