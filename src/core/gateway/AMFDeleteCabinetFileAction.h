/*
 * Asks the gateway to delete a file, which it identifies by a record of key and name between the
 * public key and the rehearsal flag.
 */
#pragma once

#include "core/gateway/AMFAction.h"
#include "core/gateway/FileCabinetData.h"

namespace aulivo {

/// Deletes one file of the file cabinet.
class AMFDeleteCabinetFileAction final : public AMFAction {
public:
    AMFDeleteCabinetFileAction() : AMFAction("deleteCabinetFile") {}

    void doAMF(const QString& amfURL, const QString& publicKey, const FileCabinetData& file, bool isRehearsal)
    {
        run(amfURL, {publicKey, Value::record({{"key", file.key}, {"name", file.name}}), isRehearsal});
    }
};

}  // namespace aulivo
