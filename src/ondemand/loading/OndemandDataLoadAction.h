#pragma once

#include <span>

#include "ondemand/join/SharedObjectManager.h"
#include "ondemand/loading/FsoInfo.h"

namespace aulivo {

/// Reads all data files of the present recording into OndemandData: several with each call or, from servers that don't
/// know that call, one by one. Reports progress, then one OndemandLoadDataEvent. Has no limit of time.
class OndemandDataLoadAction final : public EventSource {
public:
    static constexpr std::size_t PARAREL_LENGTH = 10;  ///< files that one call asks for
    static inline const QString SERVER_METHOD_NAME = u"getFsoDatas"_s;

    void run();
    void destroy();  ///< ends the loading without a word and closes its connection

private:
    using Answer = ConnectionProxy::Answer;

    void connectionFailed(ConnectionManagerEvent& event);

    [[nodiscard]] std::span<const FsoInfo> asked() const;
    void askForNext();
    void answered(const Answer& answer);

    void readOneByOne();
    void readNext();
    void didRead(Event& event);
    void takeOne(const Value& data);

    static void take(const FsoInfo& file, const Value& data);
    void count(std::size_t files);
    void finish();
    void fail();

    std::shared_ptr<OndemandServerConnectionManager> _server;  // none before and after
    std::shared_ptr<SharedObjectManager> _reader;              // none while files come together
    std::vector<FsoInfo> _files;
    std::size_t _loaded = 0;  // of them
};

}  // namespace aulivo
