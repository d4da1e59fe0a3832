#pragma once

#include "clientAnalyzer/ClientAnalyzeCollectedData.h"

namespace aulivo {

/// One reading of something that is measured all the time. `What` is but a name: it gives each kind of reading a class
/// of its own, by which the pool keeps them apart.
template <class What>
class MeasuredData final : public ClientAnalyzeCollectedData {
public:
    explicit MeasuredData(double number) : _number(number) {}
    [[nodiscard]] double number() const override { return _number; }

private:
    double _number;
};

// Sound and picture received, in whole bytes per second
using PresenterAudioStreamReceiveCollectedData = MeasuredData<struct PresenterAudio>;
using PresenterVideoStreamReceiveCollectedData = MeasuredData<struct PresenterVideo>;
using SpeakerAudioStreamReceiveCollectedData = MeasuredData<struct SpeakerAudio>;
using SpeakerVideoStreamReceiveCollectedData = MeasuredData<struct SpeakerVideo>;
using MovieAudioStreamReceiveCollectedData = MeasuredData<struct MovieAudio>;
using MovieVideoStreamReceiveCollectedData = MeasuredData<struct MovieVideo>;
using SharingVideoStreamReceiveCollectedData = MeasuredData<struct SharingVideo>;

// Pictures shown per second
using PresenterFpsCollectedData = MeasuredData<struct PresenterFps>;
using SpeakerFpsCollectedData = MeasuredData<struct SpeakerFps>;
using MovieFpsCollectedData = MeasuredData<struct MovieFps>;
using SharingFpsCollectedData = MeasuredData<struct SharingFps>;
using PlayerFpsCollectedData = MeasuredData<struct PlayerFps>;  ///< of the client itself

// Buffers, in seconds
using PresenterBufferCollectedData = MeasuredData<struct PresenterBuffer>;
using SpeakerBufferCollectedData = MeasuredData<struct SpeakerBuffer>;
using MovieBufferCollectedData = MeasuredData<struct MovieBuffer>;
using SharingBufferCollectedData = MeasuredData<struct SharingBuffer>;

// Messages received so far, in bytes
using CenterComStreamReceiveCollectedData = MeasuredData<struct CenterMessages>;
using WbComStreamReceiveCollectedData = MeasuredData<struct WhiteboardMessages>;

/// The center server has called.
class PingCollectedData final : public ClientAnalyzeCollectedData {};

}  // namespace aulivo
