/*
 * Builds the settings window from two headers with a foldable part each, and a version label in
 * the lower right corner. The headers' selected flags are the only record of what is open: fold()
 * sets them, and layout() derives visibility and places from them. The typed server address leaves
 * the window through determine(), on each press of a header and when the close button is pressed.
 * What is done with it is up to the listener.
 */
#include "account/settings/SettingsContent.h"

#include "account/settings/QidAuthComponent.h"
#include "account/settings/SettingsFixClickEvent.h"
#include "account/settings/SettingsSubTitleHeader.h"
#include "app/BuildVersion.h"
#include "app/parts.h"
#include "runtime/display/Stage.h"
#include "runtime/input/KeyEvent.h"
#include "runtime/input/PointerEvent.h"
#include "ui/QZMobileUtil.h"
#include "ui/QZTextInput.h"

namespace aulivo {

using QZMobileUtil::boldText;
using QZMobileUtil::optimizeSize;

SettingsContent::SettingsContent(QString amfUrl)
    : AulivoContent({.size = 0.6, .rightButtonVisible = true}), _amfUrl(std::move(amfUrl))
{
}

SkinClassSet SettingsContent::bgSkinClass() const
{
    return SkinConst::AulivoWindowGraySkin();
}

SkinClassSet SettingsContent::rightButtonSkinClass() const
{
    return SkinConst::CloseButtonSkin();
}

void SettingsContent::createChildrens()
{
    AulivoContent::createChildrens();
    setTitle("SETTINGS_TITLE"_text);
    _serverHeader = addHeader("SERVER_LABEL"_text);
    createServerPart();
    _accountHeader = addHeader(u"Quazel ID"_s);
    _accountPart = make<QidAuthComponent>();
    // Hidden like the server part, to match headers that haven't been pressed yet.
    _accountPart->setVisible(false);
    addChild(_accountPart);
    _version = parts::addLabel(*this, boldText(12, 0x777777));
    BuildVersion::getInstance()->follow({BuildVersion::COMPLETE}, this, &SettingsContent::showVersion);
}

std::shared_ptr<SettingsSubTitleHeader> SettingsContent::addHeader(const QString& title)
{
    auto header = make<SettingsSubTitleHeader>(title);
    // The listener belongs to the header, so it holds a plain pointer: a shared one would make the
    // header keep itself alive.
    header->addEventListener(PointerEvent::click, {this, [this, header = header.get()] { fold(share(header)); }});
    addChild(header);
    return header;
}

void SettingsContent::createServerPart()
{
    _serverPart = make<QZContainer>();
    _serverPart->containment = Containment::Uncontained;
    _serverPart->setVisible(false);
    addChild(_serverPart);
    _serverCaption = parts::addLabel(*_serverPart, boldText(16), "INPUT_SERVER_URL_LABEL"_text);
    _serverCaption->setPointerEnabled(false);
    _serverInput = make<QZTextInput>();
    _serverInput->containment = Containment::Uncontained;
    _serverInput->setText(_amfUrl);
    _serverInput->addEventListener(KeyEvent::up, {this, &SettingsContent::endTyping});
    _serverPart->addChild(_serverInput);
}

void SettingsContent::showVersion()
{
    if (const QString& version = BuildVersion::getInstance()->version(); !version.isEmpty())
        _version->setText(u"version : "_s + version);
    // The label is placed from its right edge, so a new text changes where it starts.
    layout();
}

void SettingsContent::fold(const std::shared_ptr<SettingsSubTitleHeader>& pressed)
{
    // Read before the flags change. Pressing the open header closes it and leaves both folded;
    // pressing the other one opens that and closes the first.
    const bool opens = !pressed->selected();
    determine(SettingsFixClickEvent::FIX);  // a login that follows goes to the server just typed
    _serverHeader->setSelected(opens && pressed == _serverHeader);
    _accountHeader->setSelected(opens && pressed == _accountHeader);
    layout();
}

// The server's address is handed over as it stands, once it has been typed

void SettingsContent::endTyping(const KeyEvent& event)
{
    // Enter only ends the typing. The address is handed over later, by fold() or the close button.
    if (event.code() == KeyEvent::Enter && stage())
        stage()->setFocus(nullptr);
}

void SettingsContent::onClickRightButton()
{
    determine(SettingsFixClickEvent::REQUEST_CLOSE);
}

void SettingsContent::determine(const QString& type)
{
    if (stage())
        stage()->setFocus(nullptr);  // first the keyboard on the screen goes down
    // Has to stay the last step: a listener may destroy this window in answer to REQUEST_CLOSE.
    dispatchEvent(make<SettingsFixClickEvent>(type, _serverInput->text()));
}

// Places

void SettingsContent::layout()
{
    AulivoContent::layout();
    // The version label is the last part that createChildrens() makes, so without it the others
    // may be missing as well.
    if (!_version)
        return;
    const QPointF top = contentOriginalPosition();
    const double bottom = bodyBackground->y() + bodyBackground->height();
    const double margin = optimizeSize(10);
    _version->setPosition(bodyBackground->x() + bodyBackground->width() - _version->width() - margin,
                          bottom - _version->height() - margin);

    const double width = bodyBackground->width() - optimizeSize(2);
    // The 80 covers two headers of 35 and the margin of 10 below the version, so an open part ends
    // where the version begins. With the top at 50, the bottom at 500 and a version 20 high, the
    // part gets 350: 50 + 70 + 350 = 470, and the version stands at 500 - 20 - 10 = 470.
    const double partHeight = bottom - top.y() - _version->height() - optimizeSize(80);
    double y = top.y();
    // Each call moves y down by the height it used, so the calls have to run from top to bottom.
    const auto place = [&](Component& part, double height) {
        part.setPosition(top.x() + optimizeSize(1), y);
        part.setSize(width, height);
        y += height;
    };
    const auto placeFolded = [&](const SettingsSubTitleHeader& header, QZContainer& part) {
        if (part.isVisible() != header.selected())
            part.setVisible(header.selected());
        // A folded part takes no height, so the next header moves up directly below this one.
        if (header.selected())
            place(part, partHeight);
    };
    place(*_serverHeader, optimizeSize(35));
    placeFolded(*_serverHeader, *_serverPart);
    place(*_accountHeader, optimizeSize(35));
    placeFolded(*_accountHeader, *_accountPart);

    const double inset = optimizeSize(50);
    _serverCaption->setPosition(inset, optimizeSize(5));
    _serverInput->setPosition(inset, _serverCaption->y() + _serverCaption->height() + optimizeSize(5));
    // Inset on both sides: a part 400 wide gives an input of 300.
    _serverInput->setWidth(width - 2 * inset);
}

void SettingsContent::destroy()
{
    // The account part takes down its login, logout and spinner parts itself, before the window
    // goes.
    _accountPart->destroy();
    AulivoContent::destroy();
}

}  // namespace aulivo
