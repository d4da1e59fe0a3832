#pragma once

#include <QStringList>
#include <map>

#include "runtime/time/Patience.h"

namespace aulivo {

class LiveCore;

/// Some edges take connections and send no stream; then a refresh doesn't help. When one has not filled a stream's
/// buffer in time, and nothing else comes from it either, it goes on the client's own black list, and the service is
/// asked for another one. Without an answer the streams are refreshed once more. Each time in vain, the next search for
/// the stream is due after twice as long: it may not be sent at all.
class EdgeFailover final : public EventSource {
public:
    static inline const QString EFO_NO_RESPONSE_FROM_FMS_START_REFRESH = u"EFONoResponseFromFms"_s;

    /// Only streams that the user misses are the edge's fault: others may rightly be silent.
    EdgeFailover(const std::shared_ptr<LiveCore>& core, std::function<bool(const QString& streamName)> isMissed);

    void didRefreshed(const QString& streamName, double bufferTime);
    void feignRefreshInVain(const QString& streamName);  ///< whatever comes from the edge
    void bufferFull(const QString& streamName);
    [[nodiscard]] bool isDue(const QString& streamName) const;  ///< to be looked for, if it has never come
    void lookAgain() { _nextSearches.clear(); }                 ///< at once, for all: more may be sent than before
    void destroy();

    [[nodiscard]] const QStringList& ownEdgeBlackList() const { return _blackList; }

protected:
    void initialize() override;

private:
    struct Search {
        double pauseMs = 0;  ///< since the last one
        double dueMs = 0;
    };

    void await(const QString& streamName, double bufferTime, const Callback<double()>& heardAtMs);
    void refreshDidNotWork(const QString& streamName);
    void postponeSearch(const QString& streamName);
    void noAnswer();
    void answered();

    std::weak_ptr<LiveCore> _core;
    std::function<bool(const QString&)> _isMissed;
    QStringList _blackList;
    std::map<QString, std::shared_ptr<Patience>> _refreshed;  // by the stream's name
    std::map<QString, Search> _nextSearches;                  // likewise, of those that were looked for in vain
    std::shared_ptr<Timer> _answerTimer;                      // runs while the service is being asked
    QString _troubledStream;
};

}  // namespace aulivo
