#pragma once

#include "screens/EnterPasswordContent.h"

namespace aulivo {

class AMFGetResultEvent;
class AMFIsAuthAction;
class QZAlert;

/// Asks for the password of a recording or document. The service knows it.
class ContentsEnterPasswordContent final : public EnterPasswordContent {
public:
    explicit ContentsEnterPasswordContent(QString contentsId) : _contentsId(std::move(contentsId)) {}

    void destroy() override;

protected:
    void check(const QString& entry) override;

private:
    void answered(const AMFGetResultEvent& event);
    void notAnswered();
    void endCall();

    QString _contentsId;
    std::shared_ptr<AMFIsAuthAction> _call;  // while an answer is awaited
    std::shared_ptr<QZAlert> _alert;         // the last one
};

}  // namespace aulivo
