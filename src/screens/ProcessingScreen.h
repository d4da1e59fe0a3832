#pragma once

#include "app/IProcessingScreen.h"

namespace aulivo {

class ProgressBar;
class QZLabel;
class SkinnableComponent;

/// The busy overlay: a spinner, and below it a bar and a text when there is something to tell.
class ProcessingScreen final : public IProcessingScreen {
public:
    [[nodiscard]] const QString& infoLabel() const { return _infoLabel; }
    void setInfoLabel(const QString& text) override;
    [[nodiscard]] double progress() const { return _progress; }
    void setProgress(double progress) override;

    void layout() override;

protected:
    void initialize() override;
    void leftStage() override;

private:
    static constexpr double noProgress = -1;

    void rebuild();

    QString _infoLabel;
    double _progress = noProgress;
    std::shared_ptr<SkinnableComponent> _spinner;
    std::shared_ptr<ProgressBar> _bar;
    std::shared_ptr<QZLabel> _text;
    std::shared_ptr<QZLabel> _version;
};

}  // namespace aulivo
