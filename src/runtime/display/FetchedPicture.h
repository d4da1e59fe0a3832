#pragma once

#include "runtime/display/Node.h"

namespace aulivo {

class Bitmap;
class Event;
class PictureLoader;
enum class Urgency;
struct HttpRequest;
struct PictureLimits;

/// Fetches a picture and shows it. The picture is its one child, which can be read but not taken out.
/// Dispatches "complete", or an ErrorEvent "ioError" or "securityError", always in a later turn.
class FetchedPicture final : public Node {
public:
    static inline const QString awake = u"awake"_s;

    FetchedPicture();
    explicit FetchedPicture(const PictureLimits& limits);
    ~FetchedPicture() override;

    void load(const HttpRequest& request);  ///< in place of what is shown or on its way
    void unload();                          ///< shows nothing any more, and nothing more comes
    void setUrgency(Urgency urgency);       ///< of what is on its way, and of what follows
    // For many pictures of which few are seen: one at rest shows nothing and takes only as much memory as its file.
    void rest();
    void wake();                    ///< "awake" tells when it is shown again
    void willBeSeenIn(QSizeF box);  ///< as large as it fits, in pixels: what is known beforehand is ready with it

    [[nodiscard]] bool isArriving() const;       ///< a part of it has come just now
    [[nodiscard]] QSize naturalSize() const;     ///< in pixels, as it is shown; empty without a picture and at rest
    [[nodiscard]] qsizetype totalBytes() const;  ///< as they were fetched; also of one that has been interrupted

    [[nodiscard]] bool keepsChildren() const override { return true; }

protected:
    void initialize() override;

private:
    void passOn(const Event& outcome);

    std::shared_ptr<PictureLoader> _loader;
    std::shared_ptr<Bitmap> _picture;
};

}  // namespace aulivo
