#pragma once

#include "ui/QZContainer.h"

namespace aulivo {

class QZLabel;
class QstaffLabelButton;
class QstaffManager;

/// Tells the service's staff about the session: one column on phones, two on tablets. Its texts are English everywhere.
class QstaffPanel : public QZContainer {
public:
    static inline const QString CLOSE = QStringLiteral("close");    ///< the user has seen enough
    static inline const QString CHANGE = QStringLiteral("change");  ///< laid out anew, maybe with another size

    void wrapWithin(double width);  ///< no wider than this; until then there is nothing to see
    void destroy() override;

protected:
    void initialize() override;

    [[nodiscard]] virtual std::shared_ptr<QstaffManager> createManager() const = 0;
    virtual void createLeftInfo();  ///< what doesn't change
    [[nodiscard]] static std::shared_ptr<QstaffLabelButton> createButton(double width, double height,
                                                                         const QString& label);
    std::shared_ptr<QZLabel> createLabel();

    /// At the left of the "dev info" button, which takes the room that they leave.
    void putBesideDevInfo(const std::vector<std::shared_ptr<Component>>& parts);
    [[nodiscard]] static double buttonHeight();

private:
    using Part = std::shared_ptr<Component>;

    Part addRule();
    void createStatusLabels();
    void updateStatusLabels();
    void adjustPosition();

    std::shared_ptr<QstaffManager> _manager;
    std::shared_ptr<QstaffLabelButton> _closeButton;
    std::shared_ptr<QZLabel> _seminarInfo;
    std::vector<Part> _belowSeminarInfo;
    std::shared_ptr<QZContainer> _devInfoRow;
    std::vector<Part> _status;
    std::vector<std::shared_ptr<QZLabel>> _statusLabels;
    double _maxWidth = 0;
};

}  // namespace aulivo
