#pragma once

#include "runtime/event/EventClass.h"

namespace aulivo {

/// The room has another layout. Each layout has a type of its own, and "didUpdateLayout" follows it.
class LayoutPlayModeManagerEvent final : public EventClass<LayoutPlayModeManagerEvent> {
public:
    static inline const QString DID_UPDATE_LAYOUT = u"didUpdateLayout"_s;
    static inline const QString DONT_UPDATE_LAYOUT = u"dontUpdateLayout"_s;  ///< the present one was asked for again

    static inline const QString DID_UPDATE_LAYOUT_DEFAULT = u"didUpdateLayoutDeafult"_s;
    static inline const QString DID_UPDATE_LAYOUT_MAX_VIDEO = u"didUpdateLayoutMaxVideo"_s;
    static inline const QString DID_UPDATE_LAYOUT_MAX_WB_AND_SHARING = u"didUpdateLayoutMaxWbAndSharing"_s;
    static inline const QString DID_UPDATE_LAYOUT_MAX_WB = u"didUpdateLayoutMaxWb"_s;
    static inline const QString DID_UPDATE_LAYOUT_MAX_CHAT = u"didChangeLayoutMaxChat"_s;
    static inline const QString DID_UPDATE_LAYOUT_MAX_BANNER = u"didUpdateLayoutMaxBanner"_s;
    static inline const QString DID_UPDATE_LAYOUT_MAX_SHARING = u"didUpdateLayoutMaxSharing"_s;
    static inline const QString DID_UPDATE_LAYOUT_MAX_DESCRIPTION = u"didUpdateLayoutMaxDescription"_s;

    LayoutPlayModeManagerEvent(const QString& type, int layoutIndex, bool isExistVideoView)
        : EventClass(type, layoutIndex), _isExistVideoView(isExistVideoView)
    {
    }

    [[nodiscard]] int layoutIndex() const { return value().toInt32(); }
    [[nodiscard]] bool isExistVideoView() const { return _isExistVideoView; }  ///< of presenter and speaker

private:
    bool _isExistVideoView;
};

}  // namespace aulivo
