/// Shows everything that screens are made of, to look at and to touch:
/// "gallery [--device phone:720x1280@320] [--locale ja_JP] [--show NAME] [--script HAPPENINGS] [--do ACTS]
/// [--picture FILE]".

#include <QApplication>
#include <QCommandLineParser>
#include <QInputMethodEvent>
#include <QTimer>

#include "app/MobileLanguageManager.h"
#include "app/Toolkit.h"
#include "gallery/GalleryScreen.h"
#include "gallery/SeminarPage.h"
#include "gallery/SkinSheet.h"
#include "media/MediaDevicePermissionManager.h"
#include "runtime/display/StageWindow.h"
#include "runtime/media/capture/CaptureDevices.h"
#include "runtime/object/Singletons.h"
#include "runtime/platform/Device.h"
#include "skins/SkinConst.h"
#include "ui/QZMobileApplication.h"

using namespace aulivo;

namespace {

/// Touches a place, as in "120,300", or types a word.
void act(Stage& stage, const QString& what)
{
    // Exactly one comma makes it a place, even if the parts are no numbers. Anything else, such as
    // "1,2,3", is typed as it stands.
    const QStringList place = what.split(u',');
    if (place.size() == 2) {
        const QPointF point(place[0].toDouble(), place[1].toDouble());
        stage.pointerPressed(point);
        stage.pointerReleased(point);
        return;
    }
    // The word arrives as one committed text, as from an input method, and not as single keys. It
    // goes to whatever takes input on the stage then, so an earlier act usually has to touch a
    // field.
    QInputMethodEvent typed;
    typed.setCommitString(what);
    stage.inputGiven(typed);
}

}  // namespace

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    QCommandLineParser options;
    options.addOptions({{"device", "phone or tablet, with size and density", "device", "tablet"},
                        {"locale", "one of the client's languages", "locale", "en_US"},
                        {"show", "open this at once", "name"},
                        {"script", "what happens in the seminar of pages that join one", "happenings"},
                        {"do", "one after the other, every second: touch X,Y or type a word", "acts"},
                        {"after", "take the picture so late", "milliseconds", "800"},
                        {"picture", "write the stage into this file and end", "file"}});
    options.addHelpOption();
    options.process(application);

    const auto device = Device::fromOption(options.value("device"));
    // Prints the help and ends the process with code 2, so the device has a value from here on.
    if (!device)
        options.showHelp(2);
    Device::setCurrent(*device);
    // Answers yes at once instead of asking, so nobody has to be there to press a button. It must
    // be set before the permission is requested below.
    CaptureDevices::setQuestion([](CaptureDevices::Kind, const auto& onAnswer) {
        onAnswer(true);
        return nullptr;
    });
    MediaDevicePermissionManager::getInstance()->requestPermission();
    const QString locale = options.value("locale");
    SkinConst::create(locale);

    SeminarPage::setScript(options.value("script"));
    // The sheet is drawn straight into a picture, without stage, window or event loop. The exit
    // code tells whether the file could be written.
    if (options.value("show") == u"skins") {
        const auto sheet = make<SkinSheet>();
        return drawToPicture(*sheet, QSize(sheet->width(), sheet->height()), {.ground = QColor(0x8a909c)})
                       .save(options.value("picture"))
                   ? 0
                   : 1;
    }

    QZContainer::isMobile = true;
    const auto stage = make<Stage>(device->window->width(), device->window->height());
    QZMobileApplication::getInstance()->setStage(stage);
    const auto root = make<QZScreen>();
    stage->addChild(root);
    toolkit::createLayers(*root);

    StageWindow window(stage);
    const auto texts = MobileLanguageManager::getInstance();
    // What needs texts waits for the language, so the gallery is made in here. The listener is
    // added before loading starts, or the event could be missed. It refers to locals of main,
    // which last until the event loop has ended.
    texts->addEventListener(LanguageManager::COMPLETE, [&] {
        toolkit::speak(locale);
        const auto screen = make<GalleryScreen>();
        QZMobileApplication::getInstance()->pushView(screen);
        if (options.isSet("show"))
            screen->open(options.value("show"));
        int second = 0;
        // The acts are parted at spaces, so a typed word can't contain one. "120,300 hello"
        // touches after one second and types after two.
        for (const QString& what : options.value("do").split(u' ', Qt::SkipEmptyParts))
            QTimer::singleShot(std::chrono::seconds(++second), [stage, what] { act(*stage, what); });
        // The time counts from when the texts are there, as the acts do. The default of 800 comes
        // before the first act at 1000; to see the result of two acts it must be above 2000.
        if (options.isSet("picture"))
            QTimer::singleShot(options.value("after").toInt(), [&] {
                QCoreApplication::exit(stage->picture().save(options.value("picture")) ? 0 : 1);
            });
    });
    texts->loadLanguage(QStringLiteral("assets/language_%1.xml").arg(locale));
    window.resize(*device->window);
    window.show();
    const int result = QApplication::exec();
    // The views are taken down while the singletons still exist, and those are cleared before main
    // returns and its locals go.
    QZMobileApplication::getInstance()->popAllView(false);
    Singletons::clear();
    return result;
}
