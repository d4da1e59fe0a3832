#pragma once

#include "runtime/display/Node.h"

namespace aulivo {

class Bitmap;
class Event;
class PictureLoader;
struct HttpRequest;

/// Fetches a picture and shows it. The picture is its one child, which can be read but not taken out.
/// Dispatches "complete", or an ErrorEvent "ioError" or "securityError", always in a later turn.
class FetchedPicture final : public Node {
public:
    FetchedPicture();
    ~FetchedPicture() override;

    void load(const HttpRequest& request);  ///< in place of what is shown or on its way
    void unload();                          ///< shows nothing any more, and nothing more comes
    // For many pictures of which few are seen: one at rest shows nothing and takes only as much memory as its file.
    void rest();
    void wake();

    [[nodiscard]] bool isArriving() const;       ///< a part of it has come just now
    [[nodiscard]] QSize naturalSize() const;     ///< in pixels; empty until the picture has come
    [[nodiscard]] qsizetype totalBytes() const;  ///< as they were fetched

    [[nodiscard]] bool keepsChildren() const override { return true; }

protected:
    void initialize() override;

private:
    void passOn(const Event& outcome);

    std::shared_ptr<PictureLoader> _loader;
    std::shared_ptr<Bitmap> _picture;
};

}  // namespace aulivo
