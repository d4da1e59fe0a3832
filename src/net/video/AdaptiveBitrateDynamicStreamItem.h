#pragma once

#include <QString>
#include <optional>
#include <vector>

namespace aulivo {

/// A recorded video that the server holds in several variants, and how to play it.
class AdaptiveBitrateDynamicStreamItem {
public:
    static constexpr double INIT_BIT_RATE = 1000;  ///< kbit/s that every line is thought to carry

    struct Variant {
        QString name;
        double rate = 0;        ///< kbit/s
        double resolution = 0;  ///< the picture's height
    };

    void addStream(const QString& name, double bitRate, double resolution);  ///< nothing if the rate is no number

    [[nodiscard]] const std::vector<Variant>& streams() const { return _streams; }  ///< lowest rate first
    [[nodiscard]] double initBitRate() const;  ///< the highest one up to INIT_BIT_RATE; 0: there is none

    double start = 0;           ///< seconds
    std::optional<double> len;  ///< seconds; none: to the end
    bool reset = true;          ///< false: after what the stream plays already
    int streamCount = 0;        ///< how many of the lowest variants may be chosen automatically; 0: all
    double startRate = -1;      ///< the rate to begin with; not above 0: as the line allows

private:
    std::vector<Variant> _streams;
};

}  // namespace aulivo
