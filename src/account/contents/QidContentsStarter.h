#pragma once

#include "account/contents/QidContentsData.h"
#include "runtime/object/Callback.h"

namespace aulivo {

class QZAlert;
class QZScreen;
class QidContentsManagerEvent;
class QidHideSpinner;
class ValidAppVersionActionEvent;

/// Starts contents for a screen: veils it meanwhile, asks whether to go on with an old client, and tells what fails.
class QidContentsStarter final : public Object {
public:
    /// `onFailure` is called once the user has read why a content could not be started.
    QidContentsStarter(QZScreen& screen, std::shared_ptr<QidHideSpinner> spinner, Callback<void()> onFailure);

    void start(const std::shared_ptr<QidContentsData>& content);
    void stop();  ///< the screen is left: what isn't started yet never will be

    /// Shows a message in place of an earlier one. None for an empty text.
    void tell(const QString& message, const Callback<void()>& onRead = {});
    [[nodiscard]] bool isAsking() const;  ///< whether to go on

protected:
    void initialize() override;

private:
    void onVersion(const ValidAppVersionActionEvent& event);
    void onRefusal(const QidContentsManagerEvent& event);

    std::weak_ptr<QZScreen> _screen;
    std::shared_ptr<QidHideSpinner> _spinner;
    Callback<void()> _onFailure;
    std::shared_ptr<QZAlert> _alert;  // the last one
};

}  // namespace aulivo
