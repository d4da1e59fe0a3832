#pragma once

#include <optional>

#include "runtime/kit/Component.h"
#include "runtime/media/capture/CaptureDevices.h"

namespace aulivo {

class KeyEvent;
class LabelButton;
class QZLabel;

/// Asks for the camera or the microphone as phones' systems do, above all that the client shows. Answered with a tap,
/// or with the keys: Tab or an arrow chooses, Enter confirms, Escape refuses.
class PermissionQuestion final : public Component {
public:
    using Kind = CaptureDevices::Kind;
    using Answer = std::function<void(bool isAllowed)>;

    /// Whoever drops the result before the answer takes the question back.
    [[nodiscard]] static std::shared_ptr<void> ask(Kind kind, const Answer& onAnswer);

    PermissionQuestion(Kind kind, Answer onAnswer) : _kind(kind), _onAnswer(std::move(onAnswer)) {}

protected:
    void initialize() override;
    void enteredStage() override;
    void draw() override;

private:
    std::shared_ptr<LabelButton> addButton(const QString& label, bool isAllowed);
    void cover();
    void readKey(KeyEvent& event);
    void answer(bool isAllowed);
    void close();

    Kind _kind;
    Answer _onAnswer;
    std::shared_ptr<QZLabel> _text;
    std::shared_ptr<LabelButton> _allow;
    std::shared_ptr<LabelButton> _refuse;
    std::shared_ptr<LabelButton> _chosen;  // by key; none at first, as the key that led here may still be down
};

}  // namespace aulivo
