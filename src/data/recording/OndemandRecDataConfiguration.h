#pragma once

#include <optional>
#include <vector>

#include "core/Notification.h"
#include "data/recording/OndemandStreamData.h"

namespace aulivo {

struct SpeedPlaybackData;

/// The files that make up the present recording: its streams at normal speed and its recorded data. One configuration
/// for the process, made anew by each recording login.
class OndemandRecDataConfiguration final : public Object {
public:
    static const InternedName nOndemandRecDataConfigurationWillSet;
    static const InternedName nOndemandRecDataConfigurationDidSet;

    static void create(const Value& flvPath, const Value& fsoPath);
    static void makeAbrResolutionArray(const std::vector<SpeedPlaybackData>& speedPlaybackDatas);

    [[nodiscard]] static const std::vector<OndemandStreamData>& presenterStreamDatas() { return current()->_presenter; }
    [[nodiscard]] static const std::vector<OndemandStreamData>& audienceStreamDatas() { return current()->_audience; }
    [[nodiscard]] static const std::vector<OndemandStreamData>& sharingStreamDatas() { return current()->_sharing; }
    [[nodiscard]] static const std::vector<OndemandStreamData>& movieStreamDatas() { return current()->_movie; }

    // Names of the data files; empty ones are not there. Places in the lists count.
    [[nodiscard]] static QString videoFsoName() { return current()->_videoFsoName; }
    [[nodiscard]] static QString sceneFsoName() { return current()->_sceneFsoName; }
    [[nodiscard]] static QString whiteboardFsoName() { return current()->_whiteboardFsoName; }
    [[nodiscard]] static const std::vector<QString>& pageFsoNames() { return current()->_pageFsoNames; }
    [[nodiscard]] static const std::vector<QString>& chatFsoNames() { return current()->_chatFsoNames; }

    /// Largest first.
    [[nodiscard]] static const std::vector<double>& resolutionArray() { return current()->_resolutions; }

private:
    static std::shared_ptr<OndemandRecDataConfiguration>& current();

    std::vector<OndemandStreamData> _presenter;
    std::vector<OndemandStreamData> _audience;
    std::vector<OndemandStreamData> _sharing;
    std::vector<OndemandStreamData> _movie;
    QString _videoFsoName;
    QString _sceneFsoName;
    QString _whiteboardFsoName;
    std::vector<QString> _pageFsoNames;
    std::vector<QString> _chatFsoNames;
    std::vector<double> _resolutions;
};

}  // namespace aulivo
