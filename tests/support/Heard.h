#pragma once

#include <QStringList>

#include "runtime/event/EventSource.h"

namespace aulivo::testing {

/// The events that a test has heard, in order, as texts:
///
///     Heard heard(*loader, {HttpLoader::complete, ErrorEvent::ioError});
///     ...
///     EXPECT_EQ(heard.take(), QStringList("complete"));
///
/// An event is its type, unless told otherwise by a method of the event or a function that takes it:
///
///     heard.listenTo<StatusEvent>(*stream, {StatusEvent::netStatus}, &StatusEvent::code);
class Heard : public QStringList {
public:
    Heard() = default;
    Heard(EventSource& source, const QStringList& types) { listenTo(source, types); }
    Heard(const Heard&) = delete;
    Heard& operator=(const Heard&) = delete;

    template <class Expected = Event, class Text = const QString& (Event::*)() const>
    void listenTo(EventSource& source, const QStringList& types, Text text = &Event::type)
    {
        source.addEventListener(types,
                                {_ears.get(), [this, text](Expected& event) { append(std::invoke(text, event)); }});
    }

    /// Writes a PropertyChangeEvent as "name=old>new":
    ///
    ///     heard.listenTo<PropertyChangeEvent>(*room, {Changed::DID_CHANGE_LOGINED}, Heard::change);
    static constexpr auto change = [](const auto& event) -> QString {
        return event.property() + u'=' + event.oldValue().toText() + u'>' + event.newValue().toText();
    };

    /// What has been heard since the last look.
    QStringList take() { return std::exchange(static_cast<QStringList&>(*this), {}); }

private:
    std::shared_ptr<Object> _ears = make<Object>();  // sources may outlive this list
};

}  // namespace aulivo::testing
