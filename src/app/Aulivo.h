#pragma once

#include "app/BootStrap.h"
#include "app/KeyboardRoom.h"
#include "app/ProcessingOverlay.h"
#include "app/ShellServices.h"

namespace aulivo {

class KeyEvent;

/// The root of all that is shown. Starts the client, follows invocations, and leads from one session to the next.
class Aulivo final : public QZScreen {
public:
    static std::shared_ptr<Aulivo> rootScreen();

    Aulivo(const std::shared_ptr<Stage>& stage, std::shared_ptr<ShellServices> services);

    /// Follows an invocation: ends what is running and shows the first screen of its road. Only the first argument
    /// counts, and not while its own session is there. `overrideSessionData` is laid over the gateway's login result.
    void invokeProcess(const QStringList& arguments, bool skipDetail = false, const Value& overrideSessionData = {});

    [[nodiscard]] ShellServices& services() const { return *_services; }
    // New screens to push
    [[nodiscard]] std::shared_ptr<QZScreen> mainScreen() const { return _services->mainScreen(); }
    [[nodiscard]] std::shared_ptr<QZScreen> contentsHistoryScreen() const { return _services->contentsHistoryScreen(); }

    void layout() override;

protected:
    void initialize() override;
    /// Cuts nothing off: the tab key also leads to fields that have gone up to make room for the keyboard.
    void draw() override {}

private:
    void followProcess();
    void onKeyDown(KeyEvent& event);
    void post(const InternedName& name);

    void onBooted();
    void startApplication(bool skipDetail, const Value& overrideSessionData);
    void initApplication(const std::function<void()>& continuation);
    void clearScreens() const;

    void leaveRoom(const Notification& notification);
    /// The next screen; the seminar's own follow-up page opens in the browser, if there is one.
    [[nodiscard]] std::shared_ptr<QZScreen> goOnAfterRoom(bool questionnaireIsDone);

    std::weak_ptr<Stage> _stage;
    std::shared_ptr<ShellServices> _services;
    std::shared_ptr<QZScreen> _layers;
    std::shared_ptr<KeyboardRoom> _keyboardRoom;
    std::shared_ptr<BootStrap> _bootStrap;
    std::shared_ptr<ProcessingOverlay> _processing;
    std::weak_ptr<QZScreen> _exitQuestionnaire;
    int _startCount = 0;
    bool _useIndividualInductionUrl = false;  // the seminar has ended: its own follow-up page comes first
};

}  // namespace aulivo
