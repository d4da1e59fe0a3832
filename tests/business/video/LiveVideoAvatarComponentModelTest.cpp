/*
 * Checks that the shared avatar model dispatches its change event only when the presenter's avatar
 * really differs, whether it is set directly or comes as a remote event.
 */
#include "business/video/LiveVideoAvatarComponentModel.h"

#include <gtest/gtest.h>

#include "foundation/messages/LiveRemoteEventDispatcher.h"
#include "support/Heard.h"

namespace aulivo {
namespace {

TEST(LiveVideoAvatarComponentModel, tellsOfRealChanges)
{
    const auto model = LiveVideoAvatarComponentModel::getInstance();
    testing::Heard heard;
    heard.listenTo<VideoAvatarComponentModelEvent>(
        *model, {VideoAvatarComponentModelEvent::DID_CHANGE_PRESENTER_VIDEO_AVATAR},
        [](const auto& event) { return QString::number(event.data()->type) + event.data()->image; });
    const auto tell = [](const Value& avatar) {
        LiveRemoteEventDispatcher::getInstance()->dispatchEvent(
            make<RemoteEvent>(RemoteEvent::UPDATE_PRESENTER_AVATAR_DATA, avatar));
    };
    const auto custom = Value::record({{"type", "3"}, {"image", "me.png"}});
    model->setPresenterAvatarData(make<VideoAvatarData>());
    tell(VideoAvatarData::create(custom));
    tell(VideoAvatarData::create(custom));
    tell("nonsense");
    model->setPresenterAvatarData(nullptr);
    // Out of the default avatar, the custom one twice, a value of the wrong kind and null, just
    // the first custom one was told. The text joins type and image, so 3 and me.png give 3me.png.
    EXPECT_EQ(heard.take(), QStringList("3me.png"));
    tell(VideoAvatarData::create(Value::record({{"type", 2}})));
    EXPECT_EQ(heard.take(), QStringList("1")) << "one without picture counts as the usual one";
}

}  // namespace
}  // namespace aulivo
