#pragma once

#include "clientAnalyzer/DataPoolData.h"

/// Where samples wait until an analyzer takes them, however long that may be.
namespace aulivo::ClientDataPool {

void addData(const std::shared_ptr<ClientAnalyzeCollectedData>& data);
[[nodiscard]] DataPoolData getData(std::type_index targetClass);  ///< takes them out
void deleteData(std::type_index targetClass);
void deleteDataAll();

}  // namespace aulivo::ClientDataPool
