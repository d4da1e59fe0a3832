/*
 * Chooses where playback begins. wanted() picks the source, either the text in the settings or the
 * viewer's saved place; create() checks that place against the scene order and the scene's length,
 * and resumed() moves a saved place back a little. An invalid position from any of them means the
 * beginning. SceneOrderManager must already be set up for the recording, since positions count
 * scenes as they are played.
 */
#include "ondemand/timeline/OndemandStartPositionUtil.h"

#include <QRegularExpression>

#include "data/settings/OndemandDefine.h"
#include "ondemand/loading/OndemandData.h"
#include "ondemand/timeline/SceneOrderManager.h"

namespace aulivo {
namespace {

using Position = OndemandStartPositionData;

constexpr int RESUME_DUPLICATE_PLAY_MSEC = 5000;  // of what was seen already come again

/// Of a text like "2sc1h05m30s", "12m30s" or "45s"; scenes are counted from 1. Invalid for anything else.
Position fromParameter(const QString& text)
{
    // Each larger unit needs all the smaller ones after it: "1h05m30s" fits, "1h30s" and "2sc30s"
    // don't.
    static const QRegularExpression form(QRegularExpression::anchoredPattern(
        u"(?:(?:(?:(?<scene>[1-9][0-9]*)sc)?(?<hours>[0-9]{1,2})h)?(?<minutes>[0-9]{1,2})m)?(?<seconds>[0-9]{1,2})s"_s));
    const auto match = form.match(text);
    const auto number = [&](const char16_t* part) { return match.captured(QStringView(part)).toInt(); };
    const int minutes = number(u"minutes");
    const int seconds = number(u"seconds");
    if (!match.hasMatch() || minutes > 60 || seconds > 60)
        return Position();
    const int scene = match.hasCaptured(u"scene") ? number(u"scene") - 1 : 0;
    // "2sc1h05m30s" gives scene 1 and ((1 * 60 + 5) * 60 + 30) * 1000 = 3930000.
    const int time = ((number(u"hours") * 60 + minutes) * 60 + seconds) * 1000;
    return scene == 0 && time == 0 ? Position() : Position(scene, time, OndemandStartPositionType::PARAM);
}

Position wanted(const Position& localResumeData)
{
    const auto settings = OndemandDefine::getInstance();
    if (settings->isRecGatewayMode())
        return Position();
    if (!settings->startPosition().isEmpty())
        return fromParameter(settings->startPosition());
    return settings->useResumePlayOption() ? localResumeData : Position();
}

/// A little earlier. Who had hardly begun, or was nearly through, begins anew.
Position resumed(const Position& left, double sceneLength)
{
    const bool isInFirstScene = left.sceneIndex() == 0;
    const bool isInLastScene = left.sceneIndex() == SceneOrderManager::getInstance()->sceneCount() - 1;
    // In the first scene 5999 begins anew, while 6000 resumes at 1000.
    if (isInFirstScene && left.msecTime() < RESUME_DUPLICATE_PLAY_MSEC + 1000)
        return Position();
    if (isInLastScene && left.msecTime() > sceneLength - RESUME_DUPLICATE_PLAY_MSEC)
        return Position();
    // In a later scene 3000 would become -2000, so it is held at 0: resuming doesn't step back
    // into the scene before.
    return Position(left.sceneIndex(), std::max(0, left.msecTime() - RESUME_DUPLICATE_PLAY_MSEC),
                    OndemandStartPositionType::RESUME);
}

}  // namespace

Position OndemandStartPositionUtil::create(const Position& localResumeData)
{
    const Position position = wanted(localResumeData);
    if (position.isInvalidMode())
        return Position();
    const int scene = SceneOrderManager::getInstance()->getOriginIndex(position.sceneIndex());
    const double length = OndemandData::getInstance()->lengthOf(scene);
    if (scene < 0 || position.msecTime() > length)
        return Position();
    // The scene index is still the one in played order; the clock's start() translates it to the
    // recorded scene itself.
    return position.isResumeMode() ? resumed(position, length) : position;
}

}  // namespace aulivo
