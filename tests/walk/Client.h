#pragma once

#include <QTemporaryDir>

#include "app/Aulivo.h"
#include "runtime/display/Stage.h"
#include "skins/SkinClassSet.h"
#include "ui/QZLabel.h"

namespace aulivo::testing {

/// The whole client in the hands of a user. Ends with everything that it was.
/// "AULIVO_TEST_DEVICE" names the device to play in tests, else a tablet: its kind holds for a whole process.
class Client {
public:
    explicit Client(const QString& storage = {});  ///< what an earlier one has left behind; empty: nothing
    virtual ~Client();
    Client(const Client&) = delete;
    Client& operator=(const Client&) = delete;

    std::shared_ptr<Stage> stage;
    std::shared_ptr<Aulivo> root;

    // What the user does. Throws Error when there is no such thing to touch.
    void open(const QString& invocation);  ///< as from a link
    void tap(const SkinClassSet& skin);
    void tap(const Node& node) const;
    void tapLabel(const QString& label) const;  ///< a button by its text
    void tapAt(double x, double y) const;       ///< in shares of the window
    void answer(int button = 0);  ///< of the question that is shown: for permission, an alert's, else a sheet's
    void type(const QString& text, int field = 0);  ///< into one of those shown
    void pressKey(int keyCode) const;
    void pressBack();
    void swipe(int direction);  ///< 1: to the next page
    void resize(QSize size) const;
    static void toBackground();  ///< another application is in front
    static void toForeground();
    static void closeWindow();  ///< the last that happens before the client's end

    // What the user sees
    [[nodiscard]] bool shows(const SkinClassSet& skin) const;
    template <class Screen>
    [[nodiscard]] bool isAt() const
    {
        return std::dynamic_pointer_cast<Screen>(screen()) != nullptr;
    }
    [[nodiscard]] std::shared_ptr<QZScreen> screen() const;
    [[nodiscard]] static bool asks();  ///< something waits for an answer
    [[nodiscard]] static bool asksForPermission();

    /// The label with this text, or none. Sees only the layer that takes touches, as `shown` does.
    [[nodiscard]] static std::shared_ptr<QZLabel> findText(const QString& text);

    /// The layer that takes touches now: the topmost one with something in it.
    [[nodiscard]] static const Node& shown();
    [[nodiscard]] static bool isPhone();

    // Buttons of the main menu; phones have their own
    [[nodiscard]] static SkinClassSet keyButton();
    [[nodiscard]] static SkinClassSet checkButton();
    [[nodiscard]] static SkinClassSet contentsButton();  ///< of an account

    /// Throws Error when it doesn't become true.
    static void await(const char* what, const std::function<bool()>& condition);

    // Ways that many walks begin with
    void openSettings(int part);                                    ///< 0: the server, 1: the account
    void enterAccount(const QString& id, const QString& password);  ///< in the open settings
    void enterName(const QString& name = "Maria");                  ///< and allows camera and microphone
    void allowDevices();                                            ///< when asked
    void enterRoom(const QString& invocation);                      ///< and closes the windows that open with it
    void enterRoomWithWindows(const QString& invocation);  ///< of camera and microphone, where the audience may speak
    void closeWindows();
    void awaitQuestionnaire() const;
    void openStaffPanel() const;                       ///< by the staff's secret taps
    void turnTo(const std::function<bool()>& isSeen);  ///< the page, or the layout on tablets
    void showPeople();                                 ///< the presenter's picture

private:
    void touch(QPointF place) const;
    /// What lies above all windows counts, too.
    [[nodiscard]] static std::shared_ptr<Node> find(const SkinClassSet& skin);

    QTemporaryDir _folder;
};

}  // namespace aulivo::testing
