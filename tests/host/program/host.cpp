/*
 * Runs a host from the console: it reads the service's address and a name, joins the seminar, and
 * has the host's script play the sentences that are typed. Answers go to standard output, errors
 * to standard error.
 */
#include <QApplication>
#include <QCommandLineParser>
#include <QLoggingCategory>
#include <iostream>

#include "host/Host.h"
#include "runtime/object/Error.h"
#include "runtime/object/Singletons.h"
#include "runtime/platform/Ending.h"
#include "service/net/PlayedHosts.h"
#include "service/program/Keyboard.h"

int main(int argc, char** argv)
{
    using namespace aulivo;

    QLoggingCategory::setFilterRules("default.debug=false");  // traces would bury the answers
    const QApplication application(argc, argv);
    QCommandLineParser parser;
    parser.setApplicationDescription("Joins a seminar of aulivo_service as a host and does what is typed.");
    parser.addHelpOption();
    parser.addOption({"server", "The service's address.", "address", "http://127.0.0.1:8080"});
    parser.addOption({"name", "The host's name.", "name", "Carl"});
    parser.process(application);

    const auto print = [](const QString& line) { std::cout << line.toStdString() << std::endl; };
    // Stays 1 when an Error ends the block before the event loop has returned a result of its own.
    int result = 1;
    try {
        const Ending ending;
        const QUrl server(parser.value("server"));
        const service::PlayedHosts hosts(quint16(server.port(80)), server.host());  // it may send clients elsewhere
        testing::Host host(parser.value("server"), print);
        if (!host.joins(parser.value("name")))
            throw Error("The seminar can't be joined.");
        print("In the seminar. Type what shall happen (\"help\" lists the sentences). Ctrl+C ends.");
        host.script().play("list the audience");  // orders go by the names in it
        const service::Keyboard keyboard(host.script());
        result = QApplication::exec();
        (void)testing::Member::leave();
    } catch (const Error& error) {
        std::cerr << error.what() << std::endl;
    }
    // Only here, since the keyboard and the host are destroyed with the block above, while the
    // application still exists.
    Singletons::clear();
    return result;
}
