/*
 * Runs a seminar from a script and tells on the console how to reach it. The constructor opens the
 * ports, fills the library, starts the script and then prints keys, accounts and addresses. After
 * that, the event loop drives everything, and typed sentences go to the same script through the
 * keyboard.
 */
#include "service/program/Demonstration.h"

#include <iostream>

#include "runtime/object/Error.h"
#include "service/contents/Shelf.h"

namespace aulivo::service {
namespace {

// One pass takes 166 s. The lines are not all in order of time: Anna appears at 91 s, yet the
// board is cleared at 88 s further down. Whoever moves a line should look for its counterparts,
// such as the questionnaire's start at 125 s and stop at 155 s.
constexpr auto usualScript =
    uR"(
    Anna presents
    at 2 s: Ben joins
    at 4 s: Ben says "Good evening from Kyoto"
    at 6 s: Carla joins
    at 8 s: Anna says "Welcome! We begin with the plan."
    at 10 s: the board shows page 2
    at 12 s: the board shows the line [[60, 150], [250, 200], [440, 150]]
    at 14 s: the board shows the text "This is where we are"
    at 15 s: the board shows the shape 5 at [40, 290, 400, 50]
    at 16 s: the pointer is at [250, 200]
    at 17 s: the pointer goes
    at 18 s: the poll asks "Can you hear me?"
    at 20 s: Ben answers YES
    at 21 s: Carla answers NO
    at 24 s: the poll shows the answers
    at 28 s: the poll closes
    at 28 s: the poll hides the answers
    at 28 s: Ben gets ready to speak
    at 31 s: Ben speaks
    at 36 s: Ben mutes
    at 39 s: Ben unmutes
    at 45 s: the speaker stops
    at 47 s: Anna shares a desktop
    at 62 s: the desktop closes
    at 64 s: the movie plays
    at 79 s: the movie ends
    at 81 s: the movie stops
    at 82 s: Anna goes away
    at 87 s: Anna comes back
    at 87 s: Anna hides
    at 91 s: Anna appears
    at 88 s: the board is cleared
    at 89 s: the board shows page 1
    at 92 s: who asked first is offered the floor
    at 115 s: the speaker stops
    at 116 s: the hosts notify "We go on in five minutes." with the link https://example.com/tea
    at 125 s: the questionnaire starts
    at 155 s: the questionnaire stops
    at 157 s: Anna stops presenting
    at 162 s: Carla leaves
    at 164 s: Ben leaves
    at 166 s: again
)";

// std::endl flushes, so each line shows at once even when the output goes into a pipe or file.
void print(const QString& text)
{
    std::cout << text.toStdString() << std::endl;
}

}  // namespace

// The keyboard keeps a reference to the seminar's script, so _seminar has to stay declared before
// _keyboard: it is made first and destroyed last.
Demonstration::Demonstration(quint16 port, const QString& address, const QString& script)
    : _seminar(port, address), _keyboard(_seminar.script())
{
    auto& server = _seminar.server();
    server.setKeepsHistory(false);
    // Asks the server for its port instead of using the argument, which may be 0 for any free one.
    // Both addresses then share the same number.
    if (address != Listener::thisMachine)  // hosts and encoders find it there while clients come from elsewhere
        server.listenAlso(server.port(), Listener::thisMachine);
    try {
        constexpr quint16 usualRtmpPort = 1935;  // clients look for movies and CDNs nowhere else
        // Another program may hold this port. That costs only the features named below, so the
        // error is printed and the seminar goes on.
        server.listenAlso(usualRtmpPort, address);
    } catch (const Error& error) {
        print(u"No movies and no CDN: "_s + error.message());
    }
    shelf::fill(_seminar.library());
    // An empty script file counts as none, as both arrive here as an empty text.
    _seminar.play(script.isEmpty() ? QString::fromUtf16(usualScript) : script);
    _seminar.research().onReply = [](const QString& answers) { print(u"Answers to the questionnaire: "_s + answers); };
    // Last, so that nothing is announced when a port or the script has failed with an Error.
    introduce();
}

void Demonstration::introduce()
{
    using Keys = Gateway::Keys;
    auto& gateway = _seminar.gateway();
    print(u"Keys to type in the client, server "_s + gateway.address());
    // The first entry names its type because the list's type is deduced from it; the others can
    // then do with braces.
    for (const auto& [key, leadsTo] : {std::pair(Keys::open, "a seminar that goes on"),
                                       {Keys::notBegun, "a seminar that has not begun"},
                                       {Keys::ended, "a seminar that has ended"},
                                       {Keys::addressRefused, "your address is refused"}})
        print(u"    %1  %2"_s.arg(key, leadsTo));
    print("IDs and passwords for the account, behind the gear");
    for (const auto& account : knownAccounts())
        print(u"    %1  %2"_s.arg(account.id, account.password));
    print("Addresses to open with the client");
    // Type and key together make the address; the text after them is only for the reader. An empty
    // key stands where there is just one thing to open.
    for (const auto& [type, key, leadsTo] :
         {std::tuple("liveinfo", "", "the seminar that goes on"),
          {"ondemandinfo", "recording", "a recording"},
          {"ondemandinfo", "guarded", "a recording with a questionnaire, password \"open\""},
          {"ondemandinfo", "private", "a recording that you may not see"},
          {"ondemandinfo", "broken", "a recording whose data is lost"},
          {"whiteboardinfo", "document", "a document"},
          {"checkerinfo", "", "the network check"}})
        print(u"    %1  %2"_s.arg(gateway.invocation(type, key), leadsTo));
    print("The presenter alone, for any player");
    print(u"    "_s + _seminar.server().uri("relay/seminar/played1"));
    print("Type what shall happen (\"help\" lists the sentences). Ctrl+C ends.");
}

}  // namespace aulivo::service
