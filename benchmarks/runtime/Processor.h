#pragma once

#include <QStringList>

/// What programs cost.
namespace aulivo::processor {

[[nodiscard]] double workWhilePassing(int ms);  ///< seconds that this process works meanwhile
[[nodiscard]] double megabytesInUse();          ///< on its heap

struct Comparison {
    double own = 0;  ///< shares of a core
    double others = 0;

    [[nodiscard]] double ratio() const { return own / others; }
};
/// What this process costs while ffmpeg decodes the given streams for that long, and what ffmpeg costs.
[[nodiscard]] Comparison compareWithDecoding(const QStringList& uris, int seconds);

}  // namespace aulivo::processor
