#pragma once

#include <QString>
#include <memory>

namespace aulivo {

class PlayStream;
class StreamQuestion;

/// Finds out whether it is a trouble that nothing comes of a live stream. Mostly it is none: people have no camera, or
/// a microphone that sends nothing in pauses, or take a break; on a shared desktop nothing may move.
///
/// A server greets who asks for a stream that it carries: it sends what decoders need at once, also while the sender is
/// silent. So what has been silent for a while is asked for once more, by a stream of its own, as the silent one may go
/// on at any time, and would lose something. Then
/// - only a greeting comes: the sender is silent;
/// - sound or pictures go on coming, at once or later: the silent stream has lost them;
/// - nothing comes: the server has lost the stream, or isn't sent it. The latter if it brings others.
///
/// The last may be wrong. Some servers greet nobody in a silence, some codecs need no greeting, and there is none for
/// who has never sent anything. So who was silent for long before may be so again, and in a silence it takes longer
/// after each report to the service until the next. Where a server has a single stream for each client, the question
/// would take the place of the silent one: there only a long silence is a trouble.
class SilenceInquiry final {
public:
    explicit SilenceInquiry(QString streamName);
    ~SilenceInquiry();
    Q_DISABLE_COPY_MOVE(SilenceInquiry)

    [[nodiscard]] static bool isSilent(const PlayStream& stream);  ///< for longer than between most sentences

    /// To be called often, with what is played under that name now. Whether it has just turned out to be lost.
    [[nodiscard]] bool findsLoss(const PlayStream& stream, bool doOthersCome);
    /// Whether it is the server's fault that nothing has come of a stream since it was begun.
    [[nodiscard]] bool blamesServer(const PlayStream& stream) const;
    void rest();          ///< while nobody observes the stream: a silence in that time says nothing
    void lossReported();  ///< to the service; or all streams were started anew for it
    void forget();        ///< what makes it patient: more may be sent than before

private:
    void hear(const PlayStream& stream);
    [[nodiscard]] bool isTooLong() const;
    void ask(const PlayStream& stream);
    void believe(bool isGreeted);
    [[nodiscard]] double dueMs() const;

    QString _streamName;
    std::unique_ptr<StreamQuestion> _question;  // mostly none
    bool _isAnswered = false;
    double _nextQuestionMs = 0;
    double _foundAtMs = 0;  // when it last turned out to be lost

    double _heardAtMs = 0;
    double _longestSilenceMs = 0;  // that has ended without a greeting
    bool _isExplained = false;     // the present silence: by a greeting, or nobody observed all of it
    bool _mayPause = false;        // who was heard, and there is nothing to greet with
    std::size_t _reports = 0;
    double _reportedAtMs = 0;
};

}  // namespace aulivo
