#pragma once

#include "data/wire.h"

namespace aulivo {

/// A picture of a document that was prepared for the whiteboard.
struct ImageData {
    ImageData() = default;
    explicit ImageData(const Value& file)
        : imageURL(wire::text(file["file"])),
          fileKey(wire::text(file["fileKey"])),
          isAnimation(file["isSwf"].truth()),
          comment(wire::text(file["comment"])),
          isAs3(file["isAs3"].truth())
    {
    }

    QString imageURL;
    QString fileKey;
    bool isAnimation = false;
    QString comment;
    bool isAs3 = false;  ///< a slide that brings its player along
};

}  // namespace aulivo
