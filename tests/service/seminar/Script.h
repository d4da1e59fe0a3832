#pragma once

#include <QRegularExpression>
#include <functional>
#include <vector>

#include "runtime/object/Object.h"

namespace aulivo::service {

/// What happens in a seminar, one line a happening, at once or at its time:
///
///     Anna presents
///     at 2 s: Ben joins
///     at 2.5 s: Ben says "Hello everybody"   # or ms, min
///     at 1 min: again
///
/// A name or text is one word or stands in quotes. The last line here begins the script anew.
class Script final : public Object {
public:
    using Words = QStringList;
    using Deed = std::function<void(const Words& words)>;

    /// Words in capitals stand for what a line has in their place: "WHO says TEXT". A VALUE is the whole rest, as JSON.
    void teach(const QString& sentence, Deed deed);
    template <class Owner, std::same_as<const QString&>... Texts>
    void teach(const QString& sentence, Owner* owner, void (Owner::*deed)(Texts...))
    {
        teach(sentence, [owner, deed](const Words& words) {
            [&]<std::size_t... i>(std::index_sequence<i...>) {
                (owner->*deed)(words[i]...);
            }(std::index_sequence_for<Texts...>());
        });
    }
    [[nodiscard]] QStringList sentences() const;

    /// Throws Error, before anything happens, when it does not understand a line.
    void play(const QString& script);

private:
    struct Rule {
        QString sentence;
        QRegularExpression form;
        Deed deed;
    };

    [[nodiscard]] std::function<void()> understand(const QString& happening) const;
    [[nodiscard]] QString likeliest(const QString& happening) const;

    std::vector<Rule> _rules;
};

}  // namespace aulivo::service
