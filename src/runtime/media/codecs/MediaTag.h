#pragma once

#include <QByteArray>
#include <cstdint>
#include <optional>

namespace aulivo {

/// What a video message holds: one picture, or what its decoder must know beforehand.
struct VideoTag {
    enum class Codec : std::uint8_t { H263 = 2, Screen = 3, Vp6 = 4, Vp6Alpha = 5, Screen2 = 6, H264 = 7 };
    enum class Content : std::uint8_t { Header, Picture, End };

    Codec codec = Codec::H263;
    Content content = Content::Picture;
    bool isKeyFrame = false;
    int compositionMs = 0;  ///< shown so much later than it is decoded
    QByteArrayView data;    ///< into the message's body

    static std::optional<VideoTag> parse(const QByteArray& body);  ///< none for what holds no picture
    [[nodiscard]] QByteArray toBody() const;
};

/// What an audio message holds.
struct AudioTag {
    enum class Codec : std::uint8_t {
        Pcm = 0,
        Adpcm = 1,
        Mp3 = 2,
        PcmLittleEndian = 3,
        Nellymoser16 = 4,  ///< 16 kHz, mono
        Nellymoser8 = 5,   ///< 8 kHz, mono
        Nellymoser = 6,
        ALaw = 7,
        MuLaw = 8,
        Aac = 10,
        Speex = 11,
        Mp3At8 = 14,
    };

    Codec codec = Codec::Pcm;
    bool isHeader = false;  ///< what its decoder must know beforehand
    int sampleRate = 0;
    bool has16Bits = true;
    bool isStereo = false;
    QByteArrayView data;

    static std::optional<AudioTag> parse(const QByteArray& body);
    [[nodiscard]] QByteArray toBody() const;

    /// The same decoder can go on with it.
    [[nodiscard]] bool hasFormatOf(const AudioTag& other) const;
};

}  // namespace aulivo
