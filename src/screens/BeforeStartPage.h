#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class QZLabel;
class QZScrollPanel;

/// Title and times of a seminar that has not begun.
class BeforeStartPage final : public QZContainer {
public:
    void show(const Value& seminar);  ///< as the gateway describes it
    void layout() override;

protected:
    void initialize() override;

private:
    [[nodiscard]] static QString dateInfo(const Value& seminar);
    void centre(QZLabel& label, double y) const;

    std::shared_ptr<QZScrollPanel> _panel;
    std::shared_ptr<QZLabel> _beforeInfomationLabel;
    std::shared_ptr<QZLabel> _seminarTitleLabel;
    std::shared_ptr<QZLabel> _liveDateInfoLabel;
    double _seminarTitleLabelBaseTextHeight = 0;
};

}  // namespace aulivo
