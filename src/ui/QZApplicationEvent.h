/*
 * Names the moments at which the application object changes its stage, layers and views, and
 * defines the event that carries such a name. A listener registers under one of the strings, as
 * QZContainer does with STAGE_RESIZE. Besides its type the event holds just a stage pointer, which
 * stays null unless it is given at construction.
 */
#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

// A declaration is enough here, since a shared_ptr can be held and handed on without the full
// type. Code that calls something on the stage needs the full header.
class Stage;

/// What the application object does with its stage, layers and views. The "will" events come before the change;
/// nothing can stop it.
class QZApplicationEvent final : public EventClass<QZApplicationEvent> {
public:
    // QZContainer::initialize registers followStage under this name. That handler takes no event
    // and asks the application object for the size instead.
    static inline const QString STAGE_RESIZE = QStringLiteral("stageResize");
    // The names for layers come in pairs of a "will" and a "did", the form in which
    // QZApplication::setLayer takes them.
    static inline const QString WILL_MAIN_CONTAINER_CHANGE = QStringLiteral("willMainContainerChange");
    static inline const QString DID_MAIN_CONTAINER_CHANGE = QStringLiteral("didMainContainerChange");
    static inline const QString WILL_MODAL_CONTAINER_CHANGE = QStringLiteral("willModalContainerChange");
    static inline const QString DID_MODAL_CONTAINER_CHANGE = QStringLiteral("didModalContainerChange");
    static inline const QString WILL_POPOVER_CONTAINER_CHANGE = QStringLiteral("willPopoverContainerChange");
    static inline const QString DID_POPOVER_CONTAINER_CHANGE = QStringLiteral("didPopoverContainerChange");
    static inline const QString WILL_MASKING_CONTAINER_CHANGE = QStringLiteral("willMaskingContainerChange");
    static inline const QString DID_MASKING_CONTAINER_CHANGE = QStringLiteral("didMaskingContainerChange");
    static inline const QString WILL_POPUP_CONTAINER_CHANGE = QStringLiteral("willPopupContainerChange");
    static inline const QString DID_POPUP_CONTAINER_CHANGE = QStringLiteral("didPopupContainerChange");
    static inline const QString WILL_FLOATING_CONTAINER_CHANGE = QStringLiteral("willFloatingContainerChange");
    static inline const QString DID_FLOATING_CONTAINER_CHANGE = QStringLiteral("didFloatingContainerChange");
    static inline const QString WILL_EXCLUSIVE_CONTAINER_CHANGE = QStringLiteral("willExclusiveContainerChange");
    static inline const QString DID_EXCLUSIVE_CONTAINER_CHANGE = QStringLiteral("didExclusiveContainerChange");
    static inline const QString WILL_PRINT_LAYER_CHANGE = QStringLiteral("willPrintLayerChange");
    static inline const QString DID_PRINT_LAYER_CHANGE = QStringLiteral("didPrintLayerChange");
    static inline const QString WILL_PUSH_VIEW = QStringLiteral("willPushView");
    static inline const QString DID_PUSH_VIEW = QStringLiteral("didPushView");
    static inline const QString WILL_POP_VIEW = QStringLiteral("willPopView");
    static inline const QString DID_POP_VIEW = QStringLiteral("didPopView");
    static inline const QString WILL_MODAL = QStringLiteral("willModal");
    static inline const QString DID_MODAL = QStringLiteral("didModal");
    static inline const QString WILL_CLOSE_MODAL = QStringLiteral("willCloseModal");
    static inline const QString DID_CLOSE_MODAL = QStringLiteral("didCloseModal");
    static inline const QString DID_POPUP = QStringLiteral("didPopup");  ///< it came to lie on top
    static inline const QString WILL_CHANGE_TOP_MARGIN = QStringLiteral("willChangeTopMargin");
    static inline const QString DID_CHANGE_TOP_MARGIN = QStringLiteral("didChangeTopMargin");

    // Explicit, so that a bare string does not turn into an event unnoticed. The pointer is taken
    // by value and moved on, which saves a second change of its reference count.
    explicit QZApplicationEvent(const QString& type, std::shared_ptr<Stage> stage = nullptr)
        : EventClass(type), _stage(std::move(stage))
    {
    }

    [[nodiscard]] const std::shared_ptr<Stage>& stage() const { return _stage; }  ///< with "stageResize" only

private:
    // Shares ownership, so the stage lives at least as long as the event does.
    std::shared_ptr<Stage> _stage;
};

}  // namespace aulivo
