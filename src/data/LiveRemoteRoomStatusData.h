#pragma once

#include <optional>

#include "data/video/MoviePlayData.h"
#include "data/video/VideoAvatarData.h"

namespace aulivo {

/// The state of the whole room, as the center server sends it in a list with fixed places.
class LiveRemoteRoomStatusData final : public Object {
public:
    static std::shared_ptr<LiveRemoteRoomStatusData> create(const Value& array);  ///< none without a list

    bool sendChatPermission = false;
    bool audienceRemarkPermission = false;
    bool socialStreamPermission = false;
    bool isRecording = false;
    bool isQuickEnqueteOpened = false;
    bool isChatClosed = false;
    bool isPerticipantsLengthOpened = false;
    std::uint32_t assignedInterface = 0;  ///< the layout for the audience
    bool printPermission = false;
    bool linkPermission = false;  ///< the audience may leave the presenter's page
    QString selectedResearchKey;  ///< the questionnaire that is running
    QString fmleOriginKey;
    bool disablePresenterAV = false;
    bool retranscodingPresenterVideo = false;
    std::shared_ptr<MoviePlayData> movieData;
    std::optional<Date> standardTime;  ///< the server's clock

    // Sent by newer servers only
    bool audioSeminarMode = false;
    bool disablePresenterAudio = false;
    std::shared_ptr<VideoAvatarData> presenterVideoAvatar;  ///< none from older servers

    /// At most the clock has gone on, and a movie has begun or ended: that is told in other ways, too.
    [[nodiscard]] bool isRepetitionOf(const LiveRemoteRoomStatusData& earlier) const;
};

}  // namespace aulivo
