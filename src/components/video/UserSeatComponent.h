#pragma once

#include "business/video/VideoComponentModel.h"
#include "components/video/UserVideo.h"

namespace aulivo {

class QZLabel;

/// A place in a room where somebody or something is seen. Over the picture lie, from the bottom up: a message, the
/// figure of a person whose camera is off, and the sign that the user wants no video. Derived seats say when.
class UserSeatComponent : public QZContainer {
public:
    [[nodiscard]] std::shared_ptr<UserData> userData() const { return model->userData(); }  ///< or none

    void setButtonColumn(QSizeF size) { video->setButtonColumn(size); }  ///< at the top right, over the picture
    void setVisible(bool visible) override;
    void layout() override;
    void destroy() override;

protected:
    void initialize() override;
    [[nodiscard]] virtual std::shared_ptr<VideoComponentModel> createModel() const = 0;
    [[nodiscard]] virtual std::shared_ptr<QZContainer> createVideoDisablePanel() const;
    virtual void modelAddEventListener();

    /// Else a desktop or a movie: it has no name, and no camera that may be off.
    [[nodiscard]] virtual bool showsPerson() const { return true; }

    // What is seen at this moment
    [[nodiscard]] virtual bool enableShowVideo() const;
    [[nodiscard]] virtual QString terminatedVideoAnnounce() const { return {}; }  ///< empty: no message
    [[nodiscard]] virtual bool isShowVideoDisablePanel() const;
    [[nodiscard]] virtual bool isShowVideoMutePanel() const;
    void update();  ///< shows just that

    // What the model tells
    virtual void willPlayStreamHandler() {}
    virtual void didPlayStreamHandler();
    virtual void willStopStreamHandler() {}
    virtual void didStopStreamHandler();
    virtual void didUpdateUserDataHandler();
    virtual void didErrorPlayStreamHandler() {}
    virtual void didReceiveVideoHandler() { update(); }
    void followUser();  ///< whose modes decide what is seen

    std::shared_ptr<VideoComponentModel> model;
    std::shared_ptr<UserVideo> video;

private:
    void addMessage();
    [[nodiscard]] QString name() const;  ///< on the picture's edge

    std::shared_ptr<QZContainer> _message;
    std::shared_ptr<QZLabel> _messageLabel;
    std::shared_ptr<QZContainer> _videoDisablePanel;
    std::shared_ptr<QZContainer> _videoUnreceivePanel;
    std::shared_ptr<UserData> _followed;
};

}  // namespace aulivo
