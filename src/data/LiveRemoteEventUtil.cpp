#include "data/LiveRemoteEventUtil.h"

#include <QHash>

#include "runtime/object/Error.h"

namespace aulivo::LiveRemoteEventUtil {
namespace {

// The words of the table

constexpr DelayClass AtOnce = TYPE_NON_DELAY;
constexpr DelayClass WithPresenter = TYPE_DELAY_ADJUST_PRESENTER;
constexpr DelayClass WithWhomItConcerns = TYPE_DELAY_ADJUST_FLEXIBLE;
constexpr DelayClass OwnAtOnce = TYPE_ARGUMENT_OPT_DELAY;

/// What an event may tell of. One that tells of several has a bit for each.
enum Thing : std::uint32_t {
    InFront = 1 << 0,  ///< what lies in front of the room: a movie, a desktop, the way to speak
    Presenter = 1 << 1,
    NextPresenter = 1 << 2,
    PresentersModes = 1 << 3,  ///< what of the presenter is off
    PresentersAvatar = 1 << 4,
    Reconversion = 1 << 5,
    Encoder = 1 << 6,
    Speaker = 1 << 7,
    NextSpeaker = 1 << 8,
    AnybodysModes = 1 << 9,  ///< likewise, of the user whom the event names
    Recording = 1 << 10,
    Poll = 1 << 11,
    OpenPoll = 1 << 12,  ///< whether everybody sees the results
    Questionnaire = 1 << 13,
    Files = 1 << 14,
    Board = 1 << 15,
};

struct Definition {
    DelayClass delayClass;
    std::uint32_t things;
};

const QHash<QString, Definition>& eventTypeDefinition()
{
    static const QHash<QString, Definition> definition = {
#define AULIVO_MESSAGE(name, type, sender, reader, when, what, ...) {u##type##_s, {when, what}},
#define AULIVO_EVENT(name, type, when, what) {u##type##_s, {when, what}},
#include "data/RemoteMessages.inc"
    };
    return definition;
}

}  // namespace

DelayClass delayClassOf(const QString& remoteEventType)
{
    const auto found = eventTypeDefinition().constFind(remoteEventType);
    if (found == eventTypeDefinition().cend())
        throw Error(
            u"Could you define whether consideration of LatencyControl is required to LiveRemoteEventUtil? event name = "_s +
            remoteEventType);
    return found->delayClass;
}

bool tellOfTheSame(const QString& type, const QString& otherType, bool isSameUser)
{
    const std::uint32_t things = eventTypeDefinition()[type].things;
    if (things == 0)
        return type == otherType;  // nothing else tells of it
    const std::uint32_t common = things & eventTypeDefinition()[otherType].things;
    return (isSameUser ? common : common & ~AnybodysModes) != 0;
}

}  // namespace aulivo::LiveRemoteEventUtil
