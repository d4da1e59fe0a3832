/*
 * Computes average, minimum, maximum and deviation for each configured quantity and writes them as
 * labelled, rounded numbers. The quantities also tell the base class which sample classes to take
 * from the pool.
 */
#include "clientAnalyzer/quality/AggregateAnalyzer.h"

#include "clientAnalyzer/quality/ClientInfoSendData.h"
#include "runtime/value/Numbers.h"

namespace aulivo {
namespace {

template <class Quantities>
std::vector<std::type_index> samplesOf(const Quantities& quantities)
{
    std::vector<std::type_index> samples;
    for (const auto& quantity : quantities)
        samples.push_back(quantity.samples);
    return samples;
}

}  // namespace

// The base is initialized before the member, so samplesOf() still reads the full list; only then
// is it moved away.
AggregateAnalyzer::AggregateAnalyzer(std::vector<Quantity> quantities)
    : ClientDataAnalyzer(samplesOf(quantities)), _quantities(std::move(quantities))
{
}

ClientDataAnalyzer::Result AggregateAnalyzer::analyze(const DataPoolDataSet& datas)
{
    ClientInfoSendData::Values values;
    for (const auto& [label, samples, unit] : _quantities) {
        const AggregateData all = aggregate(datas, samples);
        if (!all.hasData())
            continue;
        // For a label L with 0.001 per unit and 2 digits, an average of 1234 becomes 1.234 and is
        // written as LA with 1.23.
        const std::pair<QChar, double> statistics[] = {
            {u'A', all.average}, {u'N', all.min}, {u'X', all.max}, {u'S', all.sd}};
        for (const auto& [letter, number] : statistics)
            values.emplace_back(label + letter, numbers::toFixed(number * unit.perUnitOfSamples, unit.digits));
    }
    // Null, not an empty record, when no quantity had samples.
    return values.empty() ? nullptr : make<ClientInfoSendData>(datas.collectedPeriod(), std::move(values));
}

AggregateData AggregateAnalyzer::aggregate(const DataPoolDataSet& datas, std::type_index targetClass)
{
    // Fetched once, as getData() returns a copy; all four statistics read the same samples.
    const DataPoolData data = datas.getData(targetClass);
    return {.average = average(data), .max = max(data), .min = min(data), .sd = sd(data)};
}

}  // namespace aulivo
