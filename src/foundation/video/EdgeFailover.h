#pragma once

#include <QStringList>
#include <map>

#include "runtime/time/Patience.h"

namespace aulivo {

class LiveCore;

/// Some edges take connections and send no stream; then a refresh doesn't help. When one has not filled a stream's
/// buffer in time, and nothing else comes from it either, it goes on the client's own black list, and the service is
/// asked for another one. Without an answer the streams are refreshed once more.
class EdgeFailover final : public EventSource {
public:
    static inline const QString EFO_NO_RESPONSE_FROM_FMS_START_REFRESH = u"EFONoResponseFromFms"_s;

    /// It is asked just before an edge is blamed for a stream, which may rightly be silent.
    using BlameCheck = std::function<bool(const QString& streamName)>;
    EdgeFailover(const std::shared_ptr<LiveCore>& core, BlameCheck mayBlameEdge);

    void didRefreshed(const QString& streamName, double bufferTime);
    void feignRefreshInVain(const QString& streamName);  ///< whatever comes from the edge
    void bufferFull(const QString& streamName);
    void destroy();

    [[nodiscard]] const QStringList& ownEdgeBlackList() const { return _blackList; }

protected:
    void initialize() override;

private:
    void await(const QString& streamName, double bufferTime, const Callback<double()>& heardAtMs,
               const BlameCheck& mayBlameEdge);
    void refreshDidNotWork(const QString& streamName, const BlameCheck& mayBlameEdge);
    void noAnswer();
    void answered();

    std::weak_ptr<LiveCore> _core;
    BlameCheck _mayBlameEdge;
    QStringList _blackList;
    std::map<QString, std::shared_ptr<Patience>> _refreshed;  // by the stream's name
    std::shared_ptr<Timer> _answerTimer;                      // runs while the service is being asked
    QString _troubledStream;
};

}  // namespace aulivo
