/*
 * Checks that removeAllChildren empties a container and the containers within it, but does not
 * take a FetchedPicture apart.
 */
#include "core/SeminarCoreUtils.h"

#include <gtest/gtest.h>

#include "runtime/display/FetchedPicture.h"

namespace aulivo {
namespace {

TEST(SeminarCoreUtils, emptiesContainersButForFetchedContent)
{
    const auto container = make<Node>();
    const auto inner = make<Node>();
    const auto picture = make<FetchedPicture>();
    const auto content = picture->childAt(0);
    content->addChild(make<Node>());
    inner->addChild(picture);
    container->addChild(make<Node>());
    container->addChild(inner);

    SeminarCoreUtils::removeAllChildren(*container);
    EXPECT_EQ(container->childCount(), 0);
    EXPECT_EQ(inner->childCount(), 0);
    // The content node stays in its picture, although the picture has left inner and the node's
    // own child is gone.
    EXPECT_EQ(content->parent(), picture.get());
    EXPECT_EQ(content->childCount(), 0);
}

}  // namespace
}  // namespace aulivo
