/*
 * Puts a caption and a text input into one container that takes its size from the two, so that a
 * form can place them as a single block.
 */
#include "account/settings/QidInputWithLabel.h"

#include "ui/QZMobileUtil.h"
#include "ui/QZTextInput.h"
#include "ui/parts.h"

namespace aulivo {

using QZMobileUtil::optimizeSize;

void QidInputWithLabel::initialize()
{
    QZContainer::initialize();
    containment = Containment::Uncontained;
    const auto caption = parts::addLabel(*this, QZMobileUtil::boldText(16), _caption);
    _input = make<QZTextInput>();
    _input->containment = Containment::Uncontained;
    _input->setPassword(_isPassword);
    _input->setWidth(optimizeSize(250));
    _input->setPosition(0, caption->height());
    addChild(_input);
    // A caption 20 high above an input 30 high makes a block of 50, as wide as the input.
    setSize(_input->width(), caption->height() + _input->height());
}

QString QidInputWithLabel::inputText() const
{
    return _input->text();
}

void QidInputWithLabel::setInputText(const QString& text)
{
    _input->setText(text);
}

}  // namespace aulivo
