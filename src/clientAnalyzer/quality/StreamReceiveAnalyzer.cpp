/*
 * Consists of a table for AggregateAnalyzer: each row ties a label to a kind of sample, and the
 * rows for byte rates also carry the conversion to kilobits.
 */
#include "clientAnalyzer/quality/StreamReceiveAnalyzer.h"

#include "clientAnalyzer/quality/qualitySamples.h"

namespace aulivo {
namespace {

// A kilobit has 1024 bits here: 128000 bytes per second become 1000 kilobits per second.
constexpr double kilobitsPerByte = 8.0 / 1024;

}  // namespace

// Frame rates need no conversion, so their rows end with the type. Sharing has no row for sound,
// as StreamReceiveCollector makes no such sample.
StreamReceiveAnalyzer::StreamReceiveAnalyzer()
    : AggregateAnalyzer({
          {u"SPA"_s, typeid(PresenterAudioStreamReceiveCollectedData), {kilobitsPerByte, 2}},
          {u"SPV"_s, typeid(PresenterVideoStreamReceiveCollectedData), {kilobitsPerByte, 2}},
          {u"SPF"_s, typeid(PresenterFpsCollectedData)},
          {u"SSA"_s, typeid(SpeakerAudioStreamReceiveCollectedData), {kilobitsPerByte, 2}},
          {u"SSV"_s, typeid(SpeakerVideoStreamReceiveCollectedData), {kilobitsPerByte, 2}},
          {u"SSF"_s, typeid(SpeakerFpsCollectedData)},
          {u"SMA"_s, typeid(MovieAudioStreamReceiveCollectedData), {kilobitsPerByte, 2}},
          {u"SMV"_s, typeid(MovieVideoStreamReceiveCollectedData), {kilobitsPerByte, 2}},
          {u"SMF"_s, typeid(MovieFpsCollectedData)},
          {u"SDV"_s, typeid(SharingVideoStreamReceiveCollectedData), {kilobitsPerByte, 2}},
          {u"SDF"_s, typeid(SharingFpsCollectedData)},
      })
{
}

}  // namespace aulivo
