#pragma once

#include <deque>

#include "service/contents/RecordedScene.h"

namespace aulivo::service {

/// A past seminar, told plainly, and the files in which a server keeps it:
///
///     RecordedSeminar seminar;
///     auto& opening = seminar.scene(60, "Opening");
///     opening.presents(0, "Anna");
///     opening.turnsTo(2, 0);
class RecordedSeminar {
public:
    RecordedScene& scene(double seconds, const QString& title = {});
    /// A picture or a slide, or nothing; drawings without a time are on it at the start of each scene.
    void page(const QString& image, bool isSlide = false, const Value& drawings = Value::list());

    std::vector<int> order;    ///< in which the scenes are played, those left out included; empty: as they are
    std::vector<int> leftOut;  ///< scenes
    bool hasTitles = true;     ///< the file of titles and chapters exists

    struct Stream {
        QString file;
        double seconds;
    };
    std::vector<Stream> presenter;
    std::vector<Stream> audience;
    std::vector<Stream> sharing;
    std::vector<Stream> movie;
    std::vector<double> speeds = {1};  ///< each but the first has files of its own
    /// Heights in which the presenter's streams exist, too.
    std::vector<int> resolutions;

    [[nodiscard]] static QString fileAt(const QString& file, double speed);

    /// All data files, by path.
    [[nodiscard]] std::vector<Value::Entry> files(const QString& folder) const;
    /// What the gateway says of them: "fsoPath", "flvPath", "speedPlaybackFlvPath", "totalDuration".
    [[nodiscard]] Value settings(const QString& folder) const;

private:
    struct Page {
        Value image;
        Value drawings;
    };

    template <class Part>
    [[nodiscard]] Value ofEachScene(Part part) const;
    [[nodiscard]] Value lengths() const;
    [[nodiscard]] Value streamsAt(double speed) const;

    std::deque<RecordedScene> _scenes;
    std::vector<Page> _pages;
};

}  // namespace aulivo::service
