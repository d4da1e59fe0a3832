#pragma once

#include "components/player/ChoiceRow.h"

namespace aulivo {

/// Sound on or off.
class OndemandAudioControllerComponent final : public ChoiceRow {
public:
    /// The user has chosen; the value is true for "on".
    static inline const QString CHANGE = u"CHANGE"_s;

protected:
    void initialize() override;
    void didChoose(int key) override;
};

}  // namespace aulivo
