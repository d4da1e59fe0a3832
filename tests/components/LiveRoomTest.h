#pragma once

#include <gtest/gtest.h>

#include "app/MainModelLocator.h"
#include "data/settings/LiveDefine.h"
#include "member/Member.h"
#include "mobile/MobileStage.h"
#include "runtime/kit/LabelButton.h"
#include "runtime/kit/SkinnableComponent.h"
#include "skins/SkinBase.h"
#include "skins/SkinConst.h"
#include "support/waitFor.h"

namespace aulivo::testing {

/// A stage on which the views of a live room are tried, in a seminar that Anna presents. Controls are known by their
/// skins.
class LiveRoomTest : public ::testing::Test {
protected:
    explicit LiveRoomTest(QSize size = {1024, 600}) : mobile(size.width(), size.height()) {}

    void enter()
    {
        seminar.play("Anna presents");
        member.login();
        MainModelLocator::getInstance()->amfURL = LiveDefine::getInstance()->amfURL;
        member.join();
        ASSERT_TRUE(waitFor([this] { return member.isInRoom(); }));
    }

    /// The visible one, or none.
    [[nodiscard]] std::shared_ptr<SkinnableComponent> find(const SkinClassSet& skin) const
    {
        return findBelow(*mobile.stage, skin);
    }
    [[nodiscard]] bool isShown(const SkinClassSet& skin) const { return find(skin) != nullptr; }

    void click(const SkinClassSet& skin)
    {
        mobile.time.nextFrame();
        const auto control = find(skin);
        ASSERT_TRUE(control);
        mobile.click(*control);
    }

    /// Presses a button of the action sheet that is shown, the first one by default.
    void answer(int button = 0)
    {
        mobile.letSlidesEnd();
        const auto sheet = mobile.app->modalView();
        ASSERT_TRUE(sheet) << "nothing was asked";
        for (int i = 0; i < sheet->childCount(); ++i) {
            const auto child = std::dynamic_pointer_cast<LabelButton>(sheet->childAt(i));
            if (child && button-- == 0)
                return mobile.click(*child);
        }
        FAIL() << "no such answer";
    }

    [[nodiscard]] std::size_t calls(const char* method)
    {
        return seminar.server().application("center").calls(method).size();
    }

    MobileStage mobile;
    service::Seminar seminar;
    Member member{seminar};

private:
    [[nodiscard]] static std::shared_ptr<SkinnableComponent> findBelow(const Node& parent, const SkinClassSet& skin)
    {
        for (int i = 0; i < parent.childCount(); ++i) {
            const auto child = parent.childAt(i);
            if (!child->isVisible())
                continue;
            const auto control = std::dynamic_pointer_cast<SkinnableComponent>(child);
            const auto worn = control ? std::dynamic_pointer_cast<SkinBase>(control->skin()) : nullptr;
            if (worn && worn->skinClass == skin)
                return control;
            if (const auto found = findBelow(*child, skin))
                return found;
        }
        return nullptr;
    }
};

}  // namespace aulivo::testing
