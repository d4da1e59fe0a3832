/*
 * Shows that the client is busy, with a spinner and, when given, a progress bar, a text and the
 * version. The setters store their value and call rebuild(), which puts the children together
 * afresh in their order and lays them out. Leaving the stage resets text and progress, so the next
 * use starts with the spinner alone.
 */
#include "screens/ProcessingScreen.h"

#include "app/BuildVersion.h"
#include "app/parts.h"
#include "runtime/kit/Spacer.h"
#include "ui/ProgressBar.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using QZMobileUtil::boldText;
using QZMobileUtil::optimizeSize;

void ProcessingScreen::initialize()
{
    QZScreen::initialize();
    setBackground(0x000000, 0.7);

    constexpr auto inFlow = Containment::Contained;
    _spinner = parts::addPicture(*this, SkinConst::SpinnerSkin(), inFlow);
    _spinner->setFilters({parts::glow()});
    _bar = make<ProgressBar>(0xCCCCCC, 0xFFFFFF);
    _bar->setSize(optimizeSize(280), optimizeSize(18));
    _text = parts::addLabel(*this, boldText(24, 0xFFFFFF, TextFormat::Align::Center), {}, inFlow);
    // layout() gives the label the full width instead, within which the text is centred.
    _text->setAutoSize(TextField::AutoSize::None);
    _version = parts::addLabel(*this, boldText(12, 0x777777, TextFormat::Align::Right));
    // The version may become known only after this screen was built.
    BuildVersion::getInstance()->follow({BuildVersion::COMPLETE}, this, &ProcessingScreen::rebuild);
}

void ProcessingScreen::setInfoLabel(const QString& text)
{
    _infoLabel = text;
    rebuild();
}

void ProcessingScreen::setProgress(double progress)
{
    _bar->setProgress(progress);
    // Read back from the bar, so that progress() agrees with what is shown.
    _progress = _bar->progress();
    rebuild();
}

void ProcessingScreen::rebuild()
{
    removeAllChildren();
    addChild(make<Spacer>(50));
    addChild(_spinner);
    // Zero is real progress and shows an empty bar; only -1 hides it.
    const bool hasBar = _progress != noProgress;
    if (hasBar || !_infoLabel.isEmpty())
        addChild(make<Spacer>(50, SizeUnit::Pixels));
    if (hasBar) {
        addChild(_bar);
        addChild(make<Spacer>(optimizeSize(15), SizeUnit::Pixels));
    }
    if (!_infoLabel.isEmpty()) {
        _text->setText(_infoLabel);
        addChild(_text);
    }
    if (const QString& version = BuildVersion::getInstance()->version(); !version.isEmpty()) {
        _version->setText(u"version : "_s + version);
        addChild(_version);
    }
    addChild(make<Spacer>(50));
    layout();
}

void ProcessingScreen::layout()
{
    // Needs its height before the base class stacks the parts.
    if (_text)
        _text->setSize(width(), _text->textHeight() + optimizeSize(6));
    QZScreen::layout();
    if (_version)
        _version->setPosition(width() - _version->width() - optimizeSize(5),
                              height() - _version->height() - optimizeSize(5));
}

void ProcessingScreen::leftStage()
{
    QZScreen::leftStage();
    _infoLabel.clear();
    _progress = noProgress;
    rebuild();
}

}  // namespace aulivo
