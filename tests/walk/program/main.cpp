/// Leads the client through every state that a user may meet, and looks for what nobody should: controls out of reach,
/// texts that are cut. "aulivo_walk --device phone:720x1280@320 --locale ja_JP --pictures FOLDER" also keeps pictures.

#include <QApplication>
#include <QCommandLineParser>
#include <QDir>
#include <iostream>

#include "mobile/controls.h"
#include "runtime/object/Error.h"
#include "runtime/object/Singletons.h"
#include "runtime/platform/Device.h"
#include "support/PlayedTime.h"
#include "ui/QZNotifyWindow.h"
#include "walk/Inspector.h"
#include "walk/Journeys.h"
#include "walk/joinPictures.h"

using namespace aulivo;
using namespace aulivo::testing;

namespace {

/// The number of things that are wrong.
int walk(const Journey& journey, const QString& pictures)
{
    // Findings don't end the journey; they are printed as they come and added up.
    int findings = 0;
    const auto tell = [&](const QString& state, const QString& what) {
        ++findings;
        std::cout << qPrintable(journey.name) << ", " << qPrintable(state) << ": " << what.toStdString() << std::endl;
    };
    // A new client for each journey, so nothing carries over from the one before.
    Guest client;
    client.seminar.settings().set("bannerDuration", 60);  // else some would fade while we look
    QString last = u"start"_s;
    // Handed to the journey, which calls it at every state. It keeps the name first, so that a
    // later failure can be placed.
    const auto look = [&](const QString& state) {
        last = state;
        if (!pictures.isEmpty())
            client.stage->picture().save(u"%1/%2 - %3.png"_s.arg(pictures, journey.name, state));
        for (const QString& finding : inspect(*client.stage, Client::shown()))
            tell(state, finding);
        // A notice still in sight would lie over the next state and spoil its picture and its
        // inspection.
        Client::await("the end of the notices", [&] { return !findVisible<QZNotifyWindow>(*client.stage); });
    };
    // A journey that gets stuck counts as one more finding, and the walk goes on with the next.
    try {
        journey.go(client, look);
    } catch (const Error& error) {
        if (!pictures.isEmpty())
            client.stage->picture().save(u"%1/%2 - STUCK.png"_s.arg(pictures, journey.name));
        tell(u"after "_s + last, error.message());
    }
    return findings;
}

}  // namespace

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    QCommandLineParser options;
    options.addOptions({{"device", "phone or tablet, with size and density", "device", "tablet"},
                        {"locale", "one of the client's languages", "locale", "en_US"},
                        {"only", "go this way alone", "journey"},
                        {"pictures", "keep a picture of each state", "folder"},
                        {"join", "make one sheet of what several runs kept below this folder", "folder"}});
    options.addHelpOption();
    options.process(application);

    if (options.isSet("join")) {
        joinPictures(options.value("join"));
        return 0;
    }
    auto device = Device::fromOption(options.value("device"));
    // showHelp() ends the program with exit code 2, so the device is there from here on.
    if (!device)
        options.showHelp(2);
    device->languages = {options.value("locale")};
    // Has to be done before the first Guest is made, which then finds its screen and language.
    Device::setCurrent(*device);
    const QString pictures = options.value("pictures");
    // Without a folder this makes ".", which exists already and so changes nothing.
    QDir().mkpath(pictures.isEmpty() ? u"."_s : pictures);

    const PlayedTime time;
    int findings = 0;
    for (const auto& journey : journeys()) {
        if (!options.isSet("only") || options.value("only") == journey.name)
            findings += walk(journey, pictures);
    }
    // Done while the application object still lives, as it is destroyed only when main() returns.
    Singletons::clear();
    // The number itself would be a poor exit code: many systems keep only its lowest 8 bits, and
    // 256 findings would look like none.
    return findings == 0 ? 0 : 1;
}
