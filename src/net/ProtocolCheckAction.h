#pragma once

#include <QStringList>

#include "net/ProtocolCheckActionEvent.h"
#include "net/ProtocolConnectTester.h"
#include "runtime/time/Timer.h"

namespace aulivo {

/// Finds out how a server can be reached from here: tries one protocol and port after another until the first success,
/// and takes the fastest of those begun by then. Each run ends in one ProtocolCheckActionEvent. One race, one object.
class ProtocolCheckAction : public EventSource {
public:
    static constexpr double TRY_DURATION = 2000;
    static inline const QStringList DEFAULT_APP_NAMES = {QStringLiteral("p_Check")};

    explicit ProtocolCheckAction(QString host, QString instanceName = {}, std::vector<ProtocolData> candidates = {},
                                 QStringList applicationNames = DEFAULT_APP_NAMES);

    virtual void run();
    [[nodiscard]] const QString& url() const { return _url; }  ///< the host

protected:
    void initialize() override;
    virtual void createConnectionArray();
    virtual void tryConnect();
    virtual void resultTryListener(const ProtocolData& result);
    virtual void finishedTry();

    QString _url;
    QString _instanceName;
    std::vector<ProtocolData> _protocolList;
    QStringList _applicationNames;
    std::vector<std::shared_ptr<ProtocolConnectTester>> _connectionArray;
    std::vector<ProtocolData> _resultArray;
    std::shared_ptr<Timer> _checkTimer = make<Timer>(TRY_DURATION);
    std::size_t _triedCount = 0;
};

}  // namespace aulivo
