#pragma once

#include <QString>
#include <memory>

namespace aulivo {

class PlayStream;

/// Asks a server whether it still carries a live stream that is silent: it is asked for once more, by a stream of its
/// own that nobody hears. The silent one may go on at any time, and would lose something. The question stays open until
/// it is destroyed, as the sender may go on only there.
class StreamQuestion final {
public:
    enum class Answer {
        None,      ///< yet
        Greeting,  ///< it is carried, and its sender is silent
        Stream,    ///< it goes on coming, by this one
        Nothing
    };

    /// Not where a server has a single stream for each client: this one would take the place of the silent one.
    [[nodiscard]] static bool mayBeAsked(const PlayStream& silent);
    [[nodiscard]] static std::unique_ptr<StreamQuestion> ask(const QString& streamName, const PlayStream& silent);
    StreamQuestion(std::shared_ptr<PlayStream> stream, bool wantsPicture)
        : _stream(std::move(stream)), _wantsPicture(wantsPicture)
    {
    }
    ~StreamQuestion();
    Q_DISABLE_COPY_MOVE(StreamQuestion)

    [[nodiscard]] bool asksForSameAs(const PlayStream& silent) const;  ///< sound, pictures or both
    [[nodiscard]] Answer answer() const;                               ///< as of now

private:
    std::shared_ptr<PlayStream> _stream;
    bool _wantsPicture;  // once it has begun
};

}  // namespace aulivo
