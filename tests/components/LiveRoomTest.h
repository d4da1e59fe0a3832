#pragma once

#include <gtest/gtest.h>

#include "app/MainModelLocator.h"
#include "data/settings/LiveDefine.h"
#include "member/Member.h"
#include "mobile/MobileStage.h"
#include "mobile/controls.h"
#include "runtime/kit/LabelButton.h"
#include "runtime/kit/SkinnableComponent.h"
#include "runtime/text/TextField.h"
#include "service/net/PlayedHosts.h"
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
        return findSkin(*mobile.stage, skin);
    }
    [[nodiscard]] bool isShown(const SkinClassSet& skin) const { return find(skin) != nullptr; }

    void click(const SkinClassSet& skin)
    {
        letPass(600);  // what has come by itself takes no tap before
        const auto control = find(skin);
        ASSERT_TRUE(control);
        mobile.click(*control);
    }

    /// The visible fields with text, from back to front.
    [[nodiscard]] std::vector<std::shared_ptr<TextField>> texts() const
    {
        std::vector<std::shared_ptr<TextField>> found;
        const std::function<void(const Node&)> search = [&](const Node& parent) {
            for (int i = 0; i < parent.childCount(); ++i) {
                const auto child = parent.childAt(i);
                if (!child->isVisible())
                    continue;
                if (const auto field = std::dynamic_pointer_cast<TextField>(child))
                    found.push_back(field);
                search(*child);
            }
        };
        search(*mobile.stage);
        return found;
    }
    /// Whether it can be read somewhere. The client's own texts are their keys here, as no language is loaded.
    [[nodiscard]] bool reads(const QString& text) const
    {
        return std::ranges::any_of(texts(), [&](const auto& field) { return field->text().contains(text); });
    }
    /// The first field that can be filled in.
    [[nodiscard]] std::shared_ptr<TextField> input() const
    {
        const auto fields = texts();
        const auto found = std::ranges::find_if(fields, [](const auto& field) { return field->isEditable(); });
        return found == fields.end() ? nullptr : *found;
    }

    /// Presses a button of the action sheet that is shown, the first one by default.
    void answer(int button = 0)
    {
        mobile.letSlidesEnd();
        const auto sheet = mobile.app->modalView();
        ASSERT_TRUE(sheet) << "nothing was asked";
        answer(*sheet, button);
    }
    void answer(const QZScreen& sheet, int button)
    {
        for (int i = 0; i < sheet.childCount(); ++i) {
            const auto child = std::dynamic_pointer_cast<LabelButton>(sheet.childAt(i));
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
    service::PlayedHosts hosts{seminar.server().port()};  // else movies are looked for among others' servers
    Member member{seminar};
};

}  // namespace aulivo::testing
