/*
 * Reads the command line, then runs the demonstration in Qt's event loop until something quits it.
 * An Error on the way is printed and makes the program return 1.
 */
#include <QCommandLineParser>
#include <QCoreApplication>
#include <QFile>
#include <cstdio>

#include "runtime/object/Error.h"
#include "runtime/object/Singletons.h"
#include "runtime/platform/Ending.h"
#include "service/program/Demonstration.h"

namespace {

// No name gives an empty text, which selects the usual programme. A file that can't be opened
// throws, and main() reports it.
QString read(const QString& fileName)
{
    if (fileName.isEmpty())
        return {};
    QFile file(fileName);
    if (!file.open(QIODevice::ReadOnly))
        throw aulivo::Error(fileName + u": "_s + file.errorString());
    return QString::fromUtf8(file.readAll());
}

}  // namespace

int main(int argc, char** argv)
{
    using namespace aulivo;

    const QCoreApplication application(argc, argv);
    QCommandLineParser parser;
    parser.setApplicationDescription("Stands in for the service's servers: a seminar that goes on for ever.");
    parser.addHelpOption();
    parser.addOption({"port", "The port for all protocols; 0 for any free one.", "number", "8080"});
    parser.addOption({"address",
                      "Where clients find it, as in 10.9.0.2. Whoever runs on this machine finds it at 127.0.0.1, too.",
                      "address", service::Listener::thisMachine});
    parser.addOption({"script", "What happens in the seminar, in place of the usual programme.", "file"});
    // Ends the program itself for --help and for unknown options.
    parser.process(application);

    int result = 1;
    try {
        const Ending ending;
        // toUShort() gives 0 for anything but a number up to 65535, and 0 means any free port.
        const service::Demonstration demonstration(parser.value("port").toUShort(), parser.value("address"),
                                                   read(parser.value("script")));
        result = QCoreApplication::exec();
    } catch (const Error& error) {
        std::fprintf(stderr, "%s\n", error.what());
    }
    // By now the demonstration is destroyed, so it can't use a singleton any more, while the
    // application object still exists.
    Singletons::clear();
    return result;
}
