/*
 * Tells what each of the four seats plays and whether its sound and pictures are received. The
 * models are looked up anew at each call, so a replaced model or stream shows at once.
 */
#include "business/video/VideoModelStreams.h"

#include "business/video/VideoComponentModel.h"
#include "business/video/VideoPlayModeManager.h"

namespace aulivo {
namespace {

using Models = VideoPlayModeManager;

ReceivedStreams::Received receivedBy(const std::shared_ptr<VideoComponentModel>& model)
{
    if (!model)
        return {};
    // The flags already combine the user's modes with the switches.
    return {model->ns(), model->receiveAudio(), model->receiveVideo()};
}

}  // namespace

ReceivedStreams::Received VideoModelStreams::presenter() const
{
    return receivedBy(Models::presenterVideoModel());
}

ReceivedStreams::Received VideoModelStreams::speaker() const
{
    return receivedBy(Models::speakerVideoModel());
}

ReceivedStreams::Received VideoModelStreams::movie() const
{
    return receivedBy(Models::movieVideoModel());
}

ReceivedStreams::Received VideoModelStreams::sharing() const
{
    return receivedBy(Models::sharingVideoModel());
}

}  // namespace aulivo
