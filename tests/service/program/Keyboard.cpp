/*
 * Reads standard input whenever the event loop finds something there, and plays each line as a
 * sentence of the script. Errors are answered on the console, so a mistyped sentence doesn't end
 * the program.
 */
#include "service/program/Keyboard.h"

#include <unistd.h>

#include <array>
#include <csignal>
#include <iostream>

#include "runtime/object/Error.h"

namespace aulivo::service {

Keyboard::Keyboard(Script& script) : _script(script), _notifier(STDIN_FILENO, QSocketNotifier::Read)
{
    std::signal(SIGTTIN, SIG_IGN);  // in the background another program is typed at: nothing stands still for that
    QObject::connect(&_notifier, &QSocketNotifier::activated, &_notifier, [this] { read(); });
}

void Keyboard::read()
{
    std::array<char, 4096> typed{};
    const auto size = ::read(STDIN_FILENO, typed.data(), typed.size());
    // 0 is the end of the input, less is an error, as for a program in the background. A closed
    // input stays readable, so the notifier would fire without pause if left on.
    if (size <= 0)
        return _notifier.setEnabled(false);
    for (const QString& line : QString::fromUtf8(typed.data(), size).split(u'\n', Qt::SkipEmptyParts))
        obey(line);
}

void Keyboard::obey(const QString& line)
{
    try {
        if (line == u"help")
            std::cout << _script.sentences().join(u'\n').toStdString()
                      << "\nA name or text of several words stands in quotes." << std::endl;
        else
            _script.play(line);
    } catch (const Error& error) {
        std::cout << error.what() << std::endl;
    }
}

}  // namespace aulivo::service
