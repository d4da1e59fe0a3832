#pragma once

#include "core/Notification.h"
#include "core/gateway/AMFGetLogInfoAction.h"
#include "core/gateway/DefineDataValidator.h"
#include "ondemand/join/LoginOndemandEvent.h"

namespace aulivo {

class AMFGetResultEvent;

/// Gets the settings of a recording from the gateway and makes its OndemandDefine. Each run ends in one
/// LoginOndemandEvent, behind which its notification follows; nobody observes that yet.
class LoginOndemandAction : public EventSource {
public:
    static const InternedName nDidLoginOndemandActionWillStart;
    static const InternedName nDidLoginOndemandActionDidComplete;
    static const InternedName nDidLoginOndemandActionErrorInvalidLogin;
    static const InternedName nDidLoginOndemandActionErrorOnAMF;

    /// `overrideSessionData` is laid over the answer once that has proved usable. A run ends the one before.
    void run(const QString& amfAddress, const Value& overrideSessionData = {});
    void forceStop();  ///< without a word

protected:
    void initialize() override;

    [[nodiscard]] virtual AMFGetLogInfoAction::Type type() const { return AMFGetLogInfoAction::Type::Recording; }
    [[nodiscard]] virtual const DefineDataValidator& validator() const;
    virtual void createDefine(const Value& settings) const;

private:
    void answered(AMFGetResultEvent& event);
    void failed(AMFGetResultEvent& event);
    void timedOut();
    void fail(LoginOndemandEvent::Reason reason, const Value& detail, InternedName notification);
    void post(InternedName notification);

    std::shared_ptr<AMFGetLogInfoAction> _call = make<AMFGetLogInfoAction>();
    QString _amfAddress;
    Value _overrideSessionData;
};

}  // namespace aulivo
