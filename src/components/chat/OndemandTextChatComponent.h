#pragma once

#include "components/chat/TextChatComponent.h"

namespace aulivo {

class OndemandTextChatComponentModel;
class TextChatComponentModelEvent;

/// What was said in a recording up to now.
class OndemandTextChatComponent final : public TextChatComponent {
public:
    using TextChatComponent::TextChatComponent;

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    void begin();
    void didAcceptMessage(TextChatComponentModelEvent& event);
    void showNews();

    std::shared_ptr<OndemandTextChatComponentModel> _model;
    QStringList _news;  // a jump brings many lines at once; they are shown together
};

}  // namespace aulivo
