/*
 * Makes a document login out of the recording login by replacing what is asked for, which
 * validator judges the answer, and which define is created; the base class keeps the flow.
 */
#pragma once

#include "core/gateway/DocumentDefineValidator.h"
#include "data/settings/DocumentDefine.h"
#include "ondemand/join/LoginOndemandAction.h"

namespace aulivo {

/// The same for a stored document and its DocumentDefine.
class LoginDocumentAction final : public LoginOndemandAction {
protected:
    [[nodiscard]] AMFGetLogInfoAction::Type type() const override { return AMFGetLogInfoAction::Type::Document; }
    [[nodiscard]] const DefineDataValidator& validator() const override
    {
        // Static, because callers get a reference.
        static const DocumentDefineValidator validator;
        return validator;
    }
    void createDefine(const Value& settings) const override { DocumentDefine::createWithObject(settings); }
};

}  // namespace aulivo
