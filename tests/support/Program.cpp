/*
 * Runs a process that gets no input and whose errors are mixed into its output, and kills it in
 * the destructor if need be.
 */
#include "support/Program.h"

#include "support/waitFor.h"

namespace aulivo::testing {

Program::Program(const QString& name, const QStringList& arguments)
{
    _process.setProcessChannelMode(QProcess::MergedChannels);
    _process.setStandardInputFile(QProcess::nullDevice());
    _process.start(name, arguments);
}

Program::~Program()
{
    _process.kill();
    _process.waitForFinished();
}

std::optional<int> Program::exitCode()
{
    const bool ended = waitFor([this] { return !isRunning(); });
    return ended && _process.exitStatus() == QProcess::NormalExit ? std::optional(_process.exitCode()) : std::nullopt;
}

const QByteArray& Program::output()
{
    // readAll hands out each byte only once, so earlier ones are kept here.
    _output += _process.readAll();
    return _output;
}

}  // namespace aulivo::testing
