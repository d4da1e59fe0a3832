/*
 * Makes a black cover with a centred text, which starts hidden and leaves it to its owner to size
 * and show it.
 */
#pragma once

#include "app/parts.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

/// Covers a movie that has come to its end, and says so.
class FinishedMovieContainer final : public QZContainer {
public:
    void layout() override
    {
        QZContainer::layout();
        if (!_label)
            return;
        // Wrapping may change the label's size, so it has to come before the centring: a label 200
        // wide in a cover of 320 stands at x = 60.
        _label->wrapWithin(width());
        _label->setPosition((width() - _label->width()) / 2, (height() - _label->height()) / 2);
    }

protected:
    void initialize() override
    {
        QZContainer::initialize();
        containment = Containment::Uncontained;
        setBackground(0x000000);
        setVisible(false);
        _label = parts::addLabel(*this, QZMobileUtil::boldText(30, 0xFFFFFF, TextFormat::Align::Center),
                                 "LABEL_FINISH_MOVIE_STREAM"_text);
    }

private:
    std::shared_ptr<QZLabel> _label;
};

}  // namespace aulivo
