/*
 * Waits as a sharing tool in an event loop without windows, and turns an Error on the way into a
 * message and exit code 1.
 */
#include <QCoreApplication>
#include <iostream>

#include "host/SharingTool.h"
#include "runtime/object/Error.h"
#include "runtime/object/Singletons.h"
#include "runtime/platform/Ending.h"

int main(int argc, char** argv)
{
    using namespace aulivo;

    const QCoreApplication application(argc, argv);
    int result = 1;
    try {
        const Ending ending;
        const auto tool = make<testing::SharingTool>();
        std::cout << "Waiting for a host who shares a desktop. Ctrl+C ends." << std::endl;
        result = QCoreApplication::exec();
    } catch (const Error& error) {
        std::cerr << error.what() << std::endl;
    }
    // The tool is out of scope by now, the application is not.
    Singletons::clear();
    return result;
}
