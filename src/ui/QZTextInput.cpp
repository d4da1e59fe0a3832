/*
 * Gives each new input the shared skin, if there is one, and the client's bold format, then takes
 * its height from the text field.
 */
#include "ui/QZTextInput.h"

#include "ui/QZMobileUtil.h"

namespace aulivo {

std::function<std::shared_ptr<Skin>()> QZTextInput::DEFAULT_SKIN;

void QZTextInput::initialize()
{
    TextInput::initialize();
    if (DEFAULT_SKIN)
        setSkin(DEFAULT_SKIN());
    setFormat(QZMobileUtil::createBoldTextFormat());
    textField()->embedFonts = QZMobileUtil::DEFAULT_EMBED_FONTS;
    sizeMode = SizeMode::Both;
    sizeUnit = SizeUnit::Pixels;
    // Measured after the format is set, since the font decides the text's height.
    setHeight(textField()->height() + QZMobileUtil::optimizeSize(20));
}

}  // namespace aulivo
