#pragma once

#include "app/localData/ContentTableDataAccessor.h"
#include "app/localData/OndemandData.h"
#include "data/recording/OndemandStartPositionData.h"

namespace aulivo {

/// The recordings that were opened, where their viewers left them, and the history.
class OndemandTableDataAccessor final : public ContentTableDataAccessor {
public:
    explicit OndemandTableDataAccessor(DatabaseAccessor& db) : ContentTableDataAccessor(db, "ondemand") {}

    /// Once listed in the history, a recording stays there.
    void updateContent(const localData::OndemandData& data);

    /// The listed recordings and all documents, the one played last first. 0: all of them.
    [[nodiscard]] std::vector<std::shared_ptr<LocalContentData>> getContenstList(int limitCount = 0);

    void updateResumePosition(const QString& amfUrl, const QString& publicKey,
                              const OndemandStartPositionData& position);  ///< kept in whole seconds
    [[nodiscard]] OndemandStartPositionData getResumePosition(const QString& amfUrl, const QString& publicKey);

private:
    [[nodiscard]] static std::shared_ptr<LocalContentData> contentOf(const Value& row);
};

}  // namespace aulivo
