#pragma once

#include "runtime/time/Timer.h"
#include "whiteboard/pages/PageImage.h"

namespace aulivo {

class Event;
class FetchedPicture;
class SlidePlayer;
enum class Urgency;

/// The picture or slide behind the page on the board. There is one for each address, and it is fetched once: a cache
/// keeps them as they came, and only a picture that lies on a board takes the memory of its pixels. What lies there
/// comes before what is fetched ahead of time, or was turned away from before it came. Whoever has put it there need
/// not care for it: one that can't be had is fetched again after a while, as long as it lies there. One that came but
/// can't be used would just come again: it is fetched when somebody asks for it.
class ImageLayer final : public PageImage {
public:
    ImageLayer(const QString& url, bool isAs3);

    /// Begins to load at once if it has to; none without an address. What is taken for display, not ahead of time,
    /// becomes the slide that the PresentationSlideManager drives.
    static std::shared_ptr<ImageLayer> getLayer(const QString& url, bool isAs3, bool isPreload = false);

    /// The one of this address, if it has come and only has to be unpacked; else none.
    static std::shared_ptr<ImageLayer> findResting(const QString& url);

    static void stopLoading();    ///< all that are still on their way
    static void renew();          ///< what can't be had on a board, and for which nothing comes, is fetched anew now
    static void renewUnusable();  ///< for the user: the picture on the server may be another by now

    [[nodiscard]] bool isLoaded() const { return _byteCount > 0; }
    /// On a board. It takes a moment until it is unpacked again; then DID_SUCCESS_LOAD tells once more. If it is a long
    /// one, WILL_LOAD has told of it meanwhile.
    [[nodiscard]] bool isThere() const;

    // The cache, in bytes as they were fetched
    [[nodiscard]] static qsizetype memoryUsage();
    [[nodiscard]] static qsizetype maxMemoryUsage();
    static void setMaxMemoryUsage(qsizetype bytes);

protected:
    void initialize() override;
    void contentCame() override;
    void contentFailed(const ErrorEvent& error) override;
    void fit() override;  ///< a slide fills the box

private:
    struct Cache;

    void load();  ///< anew, if need be
    void unpackedAgain();
    void putUp(const Event& event);
    void takenOff(const Event& event);
    void tellPlace();                   ///< to the picture, which then comes in the size in which it is seen
    void tellUrgency(Urgency urgency);  ///< while it is on its way
    [[nodiscard]] qsizetype keptBytes() const;
    void handOver() const;
    void fail(bool isUnusable);
    void dropContent();

    bool _isAs3;
    bool _isPreload = false;
    qsizetype _byteCount = 0;  // 0 until it is loaded
    std::shared_ptr<FetchedPicture> _picture;
    std::shared_ptr<SlidePlayer> _slide;  // in place of a picture
    std::shared_ptr<Timer> _patience = make<Timer>(3000, 1);
    std::shared_ptr<Timer> _longUnpacking = make<Timer>(400, 1);
    bool _isUnusable = false;   // though it came
    std::size_t _failures = 0;  // to fetch it, in a row
    std::shared_ptr<Timer> _retry = make<Timer>(0, 1);
};

}  // namespace aulivo
