#pragma once

#include "runtime/time/Timer.h"
#include "ui/QZContainer.h"

namespace aulivo {

class FetchedPicture;
struct PictureLimits;

/// Shows the banners of a seminar one after the other. A tap opens the link of the shown one. Which banners there are,
/// and for how long each stays, is told by the derived classes.
class BannerComponent : public QZContainer {
public:
    static inline const QString BANNERS_LOAD_COMPLETE = QStringLiteral("bannersLoadComplete");

    [[nodiscard]] unsigned length() const { return static_cast<unsigned>(_banners.size()); }  ///< that haven't failed

    void layout() override;
    void destroy() override;

protected:
    void initialize() override;
    void reload();  ///< in place of what is shown

    [[nodiscard]] virtual Value bannerImageURL() const = 0;           ///< list of {file, url}, or nothing
    [[nodiscard]] virtual double bannerRotationDuration() const = 0;  ///< minutes

private:
    struct Banner {
        std::shared_ptr<FetchedPicture> picture;
        QString clickURL;
    };

    void load(const Value& banner, const PictureLimits& limits);
    void endLoad(const FetchedPicture* picture, bool hasFailed);
    void didLoadAll();
    void startChangeBanner();
    void changeBanner();  ///< once the next one is unpacked
    void awoke(const FetchedPicture* picture);
    void fadeToNext();
    void fit();
    void open();

    std::vector<Banner> _banners;
    std::vector<const FetchedPicture*> _loading;
    std::size_t _currentBannerNumber = 0;
    double _rotationDuration = 0;  // minutes; who told it may be gone when the next banner is due
    std::shared_ptr<QZContainer> _imageContainer;
    std::shared_ptr<Timer> _rotation;
};

}  // namespace aulivo
