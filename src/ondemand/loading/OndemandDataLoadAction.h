#pragma once

#include <span>

#include "ondemand/loading/AbstractLoadFsoAction.h"
#include "ondemand/loading/FsoInfo.h"

namespace aulivo {

/// Reads all data files of the present recording into OndemandData: several with each call or, from servers that don't
/// know that call, one by one. Reports progress.
class OndemandDataLoadAction final : public AbstractLoadFsoAction {
public:
    static constexpr std::size_t PARAREL_LENGTH = 10;  ///< files that one call asks for
    static inline const QString SERVER_METHOD_NAME = u"getFsoDatas"_s;

    void run() override;
    void destroy() override;

protected:
    void didConnect() override { askForNext(); }
    void connectionFailed(ConnectionManagerEvent& event) override;
    void didLoadFso(const Value& data) override;

private:
    using Answer = ConnectionProxy::Answer;

    [[nodiscard]] std::span<const FsoInfo> asked() const;
    void askForNext();
    void answered(const Answer& answer);

    void readOneByOne();
    void readNext();

    static void take(const FsoInfo& file, const Value& data);
    void count(std::size_t files);
    void finish();

    std::vector<FsoInfo> _files;
    std::size_t _loaded = 0;  // of them
    bool _readsOneByOne = false;
};

}  // namespace aulivo
