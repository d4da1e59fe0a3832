/*
 * Carries the result of fetching the list to its listeners. The constructor used decides the type:
 * a list makes it a success, a text makes it a failure, and listeners tell the two apart by that
 * type.
 */
#pragma once

#include "account/contents/QidContentsData.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

using QidContentsList = std::vector<std::shared_ptr<QidContentsData>>;

/// The portal's list of contents has come, or failed to.
class GetQidContentsListActionEvent final : public EventClass<GetQidContentsListActionEvent> {
public:
    static inline const QString SUCCESS_UPDATE_LIST = QStringLiteral("successUpdateList");
    static inline const QString FAILED_UPDATE_LIST = QStringLiteral("failedUpdateList");

    explicit GetQidContentsListActionEvent(QidContentsList list)
        : EventClass(SUCCESS_UPDATE_LIST), _contentsList(std::move(list))
    {
    }
    // The text travels as the event's value, where errorMessage() reads it.
    explicit GetQidContentsListActionEvent(const QString& errorMessage) : EventClass(FAILED_UPDATE_LIST, errorMessage)
    {
    }

    // Empty after a failure, since only the other constructor fills it.
    [[nodiscard]] const QidContentsList& contentsList() const { return _contentsList; }
    [[nodiscard]] QString errorMessage() const { return value().toText(); }

private:
    QidContentsList _contentsList;
};

}  // namespace aulivo
