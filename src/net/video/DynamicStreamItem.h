#pragma once

#include <QString>
#include <vector>

namespace aulivo {

/// The streams that carry the same live picture in several bitrates, the lowest bitrate first.
class DynamicStreamItem {
public:
    struct Entry {
        QString name;
        double rate = 0;  ///< orders the entries; need not be a bitrate in any unit
    };

    void addStream(const QString& name, double rate);
    bool removeStreamRate(double rate);  ///< false when there is none; nobody calls it yet

    [[nodiscard]] const std::vector<Entry>& playlist() const { return _playlist; }

private:
    std::vector<Entry> _playlist;
};

}  // namespace aulivo
