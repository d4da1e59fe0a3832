#include <QCommandLineParser>
#include <QCoreApplication>
#include <cstdio>

#include "runtime/object/Error.h"
#include "runtime/object/Singletons.h"
#include "service/program/Demonstration.h"
#include "service/program/Ending.h"

int main(int argc, char** argv)
{
    using namespace aulivo;

    const QCoreApplication application(argc, argv);
    QCommandLineParser parser;
    parser.setApplicationDescription("Stands in for the service's servers. Ends with Ctrl+C.");
    parser.addHelpOption();
    parser.addOption({"port", "The port for all protocols; a free one unless given.", "number", "0"});
    parser.process(application);

    int result = 1;
    try {
        const service::Ending ending;
        const auto demonstration = make<service::Demonstration>(parser.value("port").toUShort());
        std::fputs(qUtf8Printable(demonstration->addresses()), stdout);
        std::fflush(stdout);
        result = QCoreApplication::exec();
    } catch (const Error& error) {
        std::fprintf(stderr, "%s\n", error.what());
    }
    Singletons::clear();
    return result;
}
