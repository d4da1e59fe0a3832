/*
 * Ties a model's life to the seminar: from initialize on, the disconnect notification leads to
 * destroy.
 */
#include "data/ComponentModel.h"

#include "data/SeminarSDKNotificationNames.h"

namespace aulivo {

void ComponentModel::initialize()
{
    _defaultCenter->addObserver({this, &ComponentModel::onDidDisconnectSeminar},
                                SeminarSDKNotificationNames::nDidDisconnectSeminar);
}

void ComponentModel::destroy()
{
    stopListening();
}

void ComponentModel::onDidDisconnectSeminar()
{
    const auto self = share(this);  // destroy may forget the last reference
    // Virtual, so a derived model's override runs first and reaches the base version last.
    destroy();
}

}  // namespace aulivo
