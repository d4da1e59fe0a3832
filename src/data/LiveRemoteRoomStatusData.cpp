/*
 * Turns the server's positional array into a room status and tells whether a status merely repeats
 * an earlier one. Meaning lies in the index alone, so the order of the reads must follow the
 * sender's.
 */
#include "data/LiveRemoteRoomStatusData.h"

#include <QDateTime>
#include <QRegularExpression>

namespace aulivo {
namespace {

// The highest index read is 19, so the three newer fields need 20 elements.
constexpr int sizeFromNewerServers = 20;

/// "hh:mm:ss YYYY/MM/DD", in the device's own zone.
std::optional<Date> readStandardTime(const Value& value)
{
    // Anchored at the start only, so text after the date is ignored.
    static const QRegularExpression form(QStringLiteral("\\A(\\d+):(\\d+):(\\d+) (\\d+)/(\\d+)/(\\d+)"));
    // Anything but text becomes an empty string, which never matches and so yields no time.
    const auto match = form.match(value.isText() ? value.toText() : QString());
    if (!match.hasMatch())
        return std::nullopt;
    const auto part = [&](int index) { return match.captured(index).toInt(); };
    // The text puts the time first, so groups 4 to 6 make the date and 1 to 3 the time.
    const QDateTime time(QDate(part(4), part(5), part(6)), QTime(part(1), part(2), part(3)));
    // Digits can match and still be no date: month 13 yields none.
    return time.isValid() ? std::optional(Date{static_cast<double>(time.toMSecsSinceEpoch())}) : std::nullopt;
}

}  // namespace

std::shared_ptr<LiveRemoteRoomStatusData> LiveRemoteRoomStatusData::create(const Value& array)
{
    // Callers must expect null for anything but a list.
    if (!array.isList())
        return nullptr;
    auto status = make<LiveRemoteRoomStatusData>();
    status->sendChatPermission = array[0].truth();
    status->audienceRemarkPermission = array[1].truth();
    status->socialStreamPermission = array[2].truth();
    status->isRecording = array[3].truth();
    status->isQuickEnqueteOpened = array[4].truth();
    status->isChatClosed = array[5].truth();
    // Index 6 is not read.
    status->isPerticipantsLengthOpened = array[7].truth();
    status->assignedInterface = array[8].toUInt32();
    status->printPermission = array[9].truth();
    status->linkPermission = array[10].truth();
    status->selectedResearchKey = array[11].toText();
    status->fmleOriginKey = array[12].toText();
    status->disablePresenterAV = array[13].truth();
    status->retranscodingPresenterVideo = array[14].truth();
    status->movieData = MoviePlayData::createDataByLiveArray(array[15]);
    status->standardTime = readStandardTime(array[16]);
    // With 19 elements none of the three is read, and they keep their defaults.
    if (array.size() >= sizeFromNewerServers) {
        status->audioSeminarMode = array[17].truth();
        status->disablePresenterAudio = array[18].truth();
        status->presenterVideoAvatar = VideoAvatarData::create(array[19]);
    }
    return status;
}

// movieData and standardTime are left out, so a status that differs only there still counts as a
// repetition.
bool LiveRemoteRoomStatusData::isRepetitionOf(const LiveRemoteRoomStatusData& earlier) const
{
    const auto contents = [](const LiveRemoteRoomStatusData& status) {
        // A missing avatar compares equal to a default one.
        const auto avatar = status.presenterVideoAvatar ? status.presenterVideoAvatar : make<VideoAvatarData>();
        // The tuple holds copies, which must outlive the local avatar; references to its fields
        // would dangle after the return.
        return std::tuple(status.sendChatPermission, status.audienceRemarkPermission, status.socialStreamPermission,
                          status.isRecording, status.isQuickEnqueteOpened, status.isChatClosed,
                          status.isPerticipantsLengthOpened, status.assignedInterface, status.printPermission,
                          status.linkPermission, status.selectedResearchKey, status.fmleOriginKey,
                          status.disablePresenterAV, status.retranscodingPresenterVideo, status.audioSeminarMode,
                          status.disablePresenterAudio, avatar->type, avatar->image);
    };
    return contents(*this) == contents(earlier);
}

}  // namespace aulivo
