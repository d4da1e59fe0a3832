#pragma once

#include "account/contents/GetQidContentsListActionEvent.h"
#include "runtime/event/EventSource.h"
#include "runtime/object/Singleton.h"

namespace aulivo {

class GetQidContentsListAction;
class PlayQidContentsAction;
class PlayQidContentsActionEvent;
class ValidAppVersionAction;
class ValidAppVersionActionEvent;

/// The contents of the account that is logged in, and the one that the user has picked. Answers with
/// QidContentsManagerEvents; each kind of wish is ignored while one like it waits.
class QidContentsManager final : public Singleton<QidContentsManager, EventSource> {
public:
    using Singleton::Singleton;

    void requestContentsList();
    [[nodiscard]] const QidContentsList& contentsList() const { return _contentsList; }

    std::shared_ptr<QidContentsData> selectedContentsData;  ///< none before the first pick
    void requestValidContents();                            ///< starts it
    /// Dispatches a ValidAppVersionActionEvent when the gateway of the picked content has answered.
    void requestValidAppVersion();
    void stopRequests();  ///< whoever picked the content has left: nothing is started any more, and nothing told

protected:
    void initialize() override;

private:
    void onList(const GetQidContentsListActionEvent& event);
    void onPlayed(const PlayQidContentsActionEvent& event);
    void onVersion(const ValidAppVersionActionEvent& event);
    void forgetList();
    void tell(const QString& eventType, const QString& alertMessage = QStringLiteral(""));

    QidContentsList _contentsList;
    std::shared_ptr<GetQidContentsListAction> _listAction;
    std::shared_ptr<PlayQidContentsAction> _playAction;
    std::shared_ptr<ValidAppVersionAction> _versionAction;
};

}  // namespace aulivo
