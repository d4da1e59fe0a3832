/*
 * Looks for buffers that grew too long, submits one event that names them all, and then has the
 * base class aggregate the samples under the labels given in the constructor.
 */
#include "clientAnalyzer/quality/StreamBufferAnalyzer.h"

#include "clientAnalyzer/logs/ClientEventLogger.h"
#include "clientAnalyzer/quality/qualitySamples.h"
#include "data/LiveClientEventNames.h"
#include "runtime/value/Numbers.h"

namespace aulivo {

StreamBufferAnalyzer::StreamBufferAnalyzer()
    : AggregateAnalyzer({
          {u"SPB"_s, typeid(PresenterBufferCollectedData)},
          {u"SSB"_s, typeid(SpeakerBufferCollectedData)},
          {u"SMB"_s, typeid(MovieBufferCollectedData)},
          {u"SDB"_s, typeid(SharingBufferCollectedData)},
      })
{
}

// The event is only a side effect: the result is the base class's, whether or not a buffer was too
// long.
ClientDataAnalyzer::Result StreamBufferAnalyzer::analyze(const DataPoolDataSet& datas)
{
    static const std::pair<QString, std::type_index> buffers[] = {
        {u"presenter"_s, typeid(PresenterBufferCollectedData)},
        {u"speaker"_s, typeid(SpeakerBufferCollectedData)},
        {u"movie"_s, typeid(MovieBufferCollectedData)},
        {u"sharing"_s, typeid(SharingBufferCollectedData)},
    };
    QString tooLong;
    for (const auto& [name, samples] : buffers) {
        // The longest reading of the period decides, so a single peak is enough; exactly 30 is not
        // yet too long. With 31 for the speaker and 42 for the movie, both end up in one text,
        // speaker first as in the table.
        if (const double longest = max(datas.getData(samples)); longest > THRESHOLD_BUFFER_SECOND)
            tooLong += u' ' + name + u':' + numbers::toText(longest);
    }
    if (!tooLong.isEmpty())
        ClientEventLogger::submit(LiveClientEventNames::STREAM_BUFFER_OVER_THRESHOLD, tooLong);
    return AggregateAnalyzer::analyze(datas);
}

}  // namespace aulivo
