#pragma once

#include <QProcess>
#include <optional>

namespace aulivo::testing {

/// Another program at work beside the test, whose time stands still meanwhile: what goes on in both needs
/// `MachineTime`. Ends with this object at the latest.
class Program {
public:
    Program(const QString& name, const QStringList& arguments);
    ~Program();
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;

    [[nodiscard]] bool isRunning() const { return _process.state() != QProcess::NotRunning; }
    [[nodiscard]] qint64 processId() const { return _process.processId(); }
    /// Waits for its end with the event loop running; none when it crashed or hangs.
    [[nodiscard]] std::optional<int> exitCode();
    [[nodiscard]] bool succeeds() { return exitCode() == 0; }
    void interrupt() { _process.terminate(); }
    [[nodiscard]] const QByteArray& output();  ///< all it wrote so far, errors included

private:
    QProcess _process;
    QByteArray _output;
};

}  // namespace aulivo::testing
