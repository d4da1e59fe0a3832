#pragma once

#include "member/Member.h"
#include "service/net/PlayedHosts.h"
#include "ui/QZScreen.h"

namespace aulivo {

/// Takes part in a seminar that is played within this process, and shows what `makeView` makes once it is in the room.
/// The views of a room can be tried here by themselves, with whatever a script lets happen there.
class SeminarPage final : public QZScreen {
public:
    using MakeView = std::function<std::shared_ptr<Component>()>;

    explicit SeminarPage(MakeView makeView) : _makeView(std::move(makeView)) {}

    /// What happens after the usual beginning, in which Anna presents.
    static void setScript(const QString& script);

    void destroy() override;

protected:
    void initialize() override;
    void layout() override;

private:
    void join();

    MakeView _makeView;
    service::Seminar _seminar;
    service::PlayedHosts _hosts{_seminar.server().port()};  // movies are looked for at the usual ports only
    testing::Member _member{_seminar};
    std::shared_ptr<Component> _view;
};

}  // namespace aulivo
