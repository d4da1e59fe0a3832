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

    /// What the view needs to happen there comes ahead of the script.
    explicit SeminarPage(MakeView makeView, QString happenings = {})
        : _makeView(std::move(makeView)), _happenings(std::move(happenings))
    {
    }

    /// What happens after the usual beginning, in which Anna presents.
    static void setScript(const QString& script);

    void destroy() override;

protected:
    void initialize() override;
    void layout() override;

private:
    void join();

    MakeView _makeView;
    QString _happenings;
    service::Seminar _seminar;
    service::PlayedHosts _hosts{_seminar.server().port()};  // movies are looked for at the usual ports only
    testing::Member _member{_seminar};
    std::shared_ptr<Component> _view;
};

}  // namespace aulivo
