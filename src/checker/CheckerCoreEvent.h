/*
 * Carries the news of a network check from CheckerCore to its listeners. One class serves three
 * types, and the constructor's defaults fill in what a type doesn't use.
 */
#pragma once

#include "checker/CheckerResultData.h"
#include "runtime/event/EventClass.h"

namespace aulivo {

/// How a check goes on, and how it ended.
class CheckerCoreEvent final : public EventClass<CheckerCoreEvent> {
public:
    static inline const QString DID_CHANGE_PROGRESS = QStringLiteral("didChangeProgress");
    static inline const QString WILL_START_STREAMING_TEST = QStringLiteral("willStartStreamingTest");
    static inline const QString DID_FINISH_ALL_TEST = QStringLiteral("didFinishAllTest");

    // Only DID_FINISH_ALL_TEST is sent with a result, along with progress 1 and 0 seconds left.
    // For the other types resultData() is null, so look at the type before following it.
    explicit CheckerCoreEvent(const QString& type, double progress = 0, int remainingTimeSec = 0,
                              std::shared_ptr<CheckerResultData> resultData = nullptr)
        : EventClass(type), _progress(progress), _remainingTimeSec(remainingTimeSec), _resultData(std::move(resultData))
    {
    }

    [[nodiscard]] double progress() const { return _progress; }               ///< of 1
    [[nodiscard]] int remainingTimeSec() const { return _remainingTimeSec; }  ///< negative: later than planned
    [[nodiscard]] const std::shared_ptr<CheckerResultData>& resultData() const { return _resultData; }  ///< at the end

private:
    double _progress;
    int _remainingTimeSec;
    // Shared, so the result stays available to a listener that ends the run while handling the
    // event.
    std::shared_ptr<CheckerResultData> _resultData;
};

}  // namespace aulivo
