#pragma once

#include <QImage>

#include "whiteboard/drawing/MarkList.h"

class QPainter;

namespace aulivo {

/// The older marks of a page as one picture. Knows up to which part they are on it, and where it shows any that have
/// been taken back: it can't be painted anew there but as a whole new picture, bit by bit.
class PagePicture {
public:
    PagePicture() = default;  ///< blank: nothing is on it yet
    explicit PagePicture(QSize size);

    [[nodiscard]] bool isBlank() const { return _image.isNull(); }
    [[nodiscard]] QSize size() const { return _image.size(); }
    [[nodiscard]] int latest() const { return _latest; }  ///< number of the last part that is on it
    [[nodiscard]] bool isOutdated() const { return !_outdated.isNull(); }
    void paint(QPainter& painter) const;

    /// Goes on with the parts that come next, until they have taken so much. Returns what has changed.
    QRectF add(std::span<MarkList::Part> next, double mostEffort);
    void remove(const MarkList::Part& part);  ///< it has been taken back, whether it is on the picture or not
    void settle() { _ground = _image; }       ///< what is on it stays for ever

    /// One to take its place, to which all its parts have to be added again.
    [[nodiscard]] PagePicture beginAnew(QSize size) const;

private:
    QImage _image;
    QImage _ground;  // what can't be painted any more
    int _latest = 0;
    QRectF _outdated;
    // What was taken over from the picture before: the parts up to a number, but for an area
    int _takenUpTo = 0;
    QRectF _missing;
};

}  // namespace aulivo
