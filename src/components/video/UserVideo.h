#pragma once

#include "runtime/time/Timer.h"
#include "ui/QZContainer.h"

namespace aulivo {

class CameraDevice;
class PlayStream;
class QZLabel;
class VideoComponent;
class VideoDisplay;

/// The picture in a seat, as large as it fits, and on its lower edge the name of who is seen. Dispatches a
/// VideoSizeChangeEvent when the picture itself gets another size.
class UserVideo final : public QZContainer {
public:
    void attachNetStream(const std::shared_ptr<PlayStream>& stream);  ///< none: the last picture stays
    void attachCamera(const std::shared_ptr<CameraDevice>& camera);   ///< shown only if cameras are permitted
    void clear();                                                     ///< of the last picture, too
    void setVideoVisible(bool visible);                               ///< only the ground is left

    [[nodiscard]] QSize videoSize() const;  ///< empty before the first picture

    void setName(const QString& name);  ///< empty: none
    void applySize(double scale);       ///< below 1 the name is small
    void setButtonColumn(QSizeF size);  ///< at the top right; the name keeps clear of it

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;

private:
    void fit();
    void placeName(QSizeF box);
    void checkSize();

    std::shared_ptr<VideoComponent> _box;
    std::shared_ptr<VideoDisplay> _display;  // in the box
    std::shared_ptr<QZContainer> _nameContainer;
    std::shared_ptr<QZLabel> _nameLabel;
    QString _name;
    std::shared_ptr<CameraDevice> _camera;
    QSize _knownSize;
    double _scale = 1;
    QSizeF _buttonColumn{0, 0};
    std::shared_ptr<Timer> _videoSizeCheckTimer = make<Timer>(500);
};

}  // namespace aulivo
