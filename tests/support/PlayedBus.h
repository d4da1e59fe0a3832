#pragma once

#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusVirtualObject>
#include <QTemporaryDir>
#include <QThread>
#include <map>
#include <optional>

#include "support/MachineTime.h"
#include "support/Program.h"

namespace aulivo::testing {

/// A message bus of the test's own.
class PlayedBus {
public:
    PlayedBus();
    ~PlayedBus();
    PlayedBus(const PlayedBus&) = delete;
    PlayedBus& operator=(const PlayedBus&) = delete;

    [[nodiscard]] const QString& address() const { return _address; }
    [[nodiscard]] QDBusConnection connect();

private:
    MachineTime _time;
    QTemporaryDir _folder;
    QString _address = "unix:path=" + _folder.filePath("bus");
    Program _daemon{"dbus-daemon", {"--session", "--nofork", "--nopidfile", "--address=" + _address}};
    QStringList _connections;
};

/// A program on that bus. It knows some methods, whatever object they are called for.
class PlayedProgram final : public QDBusVirtualObject {
public:
    using Answers = std::map<QString, QVariantList>;  ///< by the method's name

    PlayedProgram(PlayedBus& bus, const QString& name, Answers answers);
    PlayedProgram(PlayedBus& bus, const QString& name);  ///< it hangs: whoever calls it gets no answer
    ~PlayedProgram() override;

    void answerWhileTheTestIsBusy();  ///< from now on
    void tell(const QString& path, const QString& interface, const QString& signal, const QVariantList& arguments);
    void changeAnswer(const QString& method, const QVariantList& answer) { (*_answers)[method] = answer; }

    QStringList heard;  ///< calls, as in "UnInhibit 7"

    [[nodiscard]] QString introspect(const QString& /*path*/) const override { return {}; }
    bool handleMessage(const QDBusMessage& message, const QDBusConnection& bus) override;

private:
    QDBusConnection _bus;
    std::optional<Answers> _answers;
    QThread _thread;  // if it has its own
};

}  // namespace aulivo::testing
