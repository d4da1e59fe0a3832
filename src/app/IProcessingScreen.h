#pragma once

#include "ui/QZScreen.h"

namespace aulivo {

/// What covers the client while it is busy.
class IProcessingScreen : public QZScreen {
public:
    virtual void setInfoLabel(const QString& text) = 0;
    virtual void setProgress(double progress) = 0;  ///< 0 to 1
};

}  // namespace aulivo
