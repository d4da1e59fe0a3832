/*
 * Counts enterFrame events and pools a rate as soon as a frame finds INTERVAL passed, then counts
 * anew.
 */
#include "clientAnalyzer/quality/PlayerFpsCollector.h"

#include "clientAnalyzer/quality/qualitySamples.h"
#include "runtime/time/Clock.h"
#include "runtime/time/Schedule.h"

namespace aulivo {

void PlayerFpsCollector::activate()
{
    ClientDataCollector::activate();
    // Starts from zero, or the idle time since an earlier activation would lower the first rate.
    begin();
    Schedule::instance().addEventListener(Schedule::enterFrame, {this, &PlayerFpsCollector::countFrame});
}

void PlayerFpsCollector::deactivate()
{
    ClientDataCollector::deactivate();
    Schedule::instance().removeEventListener(Schedule::enterFrame, {this, &PlayerFpsCollector::countFrame});
}

void PlayerFpsCollector::begin()
{
    _begunMs = clock::now();
    _frameCount = 0;
}

void PlayerFpsCollector::countFrame()
{
    ++_frameCount;
    const double elapsed = clock::now() - _begunMs;
    if (elapsed < INTERVAL)
        return;
    // Divided by the time that really passed, not by INTERVAL: 150 frames in 5020 ms give about
    // 29.9.
    poolData(make<PlayerFpsCollectedData>(_frameCount * 1000 / elapsed));
    begin();
}

}  // namespace aulivo
