/*
 * Plays whatever shared() yields at the moment; derived classes supply it and tell their listeners
 * about it.
 */
#include "ondemand/video/OndemandSharedVideoComponentModel.h"

namespace aulivo {

QString OndemandSharedVideoComponentModel::streamName() const
{
    const auto now = shared();
    return now ? now->streamName() : QString();
}

void OndemandSharedVideoComponentModel::play()
{
    // With nothing shared, no stream is opened; listeners are merely told so.
    if (!shared())
        return tellWhetherShared();
    setUserData(make<UserData>());  // nothing plays without one
    OndemandVideoComponentModel::play();
}

void OndemandSharedVideoComponentModel::didUpdateStream()
{
    tellWhetherShared();
    OndemandVideoComponentModel::didUpdateStream();
}

}  // namespace aulivo
