/*
 * Holds a table of promised figures and prints them beside the measured ones. The benchmark
 * library calls ReportContext() for the heading and then ReportRuns() with finished runs. A run is
 * matched to its rows by function name; failure() sorts out runs that gave up, measured() fetches
 * a row's figure and print() compares the two. The names in the table must equal those of the
 * benchmark functions and their counters: a row that matches nothing prints nothing.
 */
#include "PromisesReporter.h"

#include <cstdio>
#include <optional>
#include <string_view>

namespace aulivo {
namespace {

struct Promise {
    enum Kind { AtMost, AtLeast };

    std::string_view benchmark;
    std::string_view counter;  // empty: the time that it takes
    const char* what;
    Kind kind;
    double figure;
    const char* unit;
};

// A benchmark has one row for each counter that was promised, and its lines are printed in this
// order. A row without a counter takes the time in the benchmark's own unit, so "ms" here needs
// Unit(kMillisecond) there: the library's default is nanoseconds.
constexpr Promise promises[] = {
    {"showLiveStream", "ratio", "a live stream in the window, against ffmpeg", Promise::AtMost, 2, "times"},
    {"showLiveRoom", "ratio", "presenter, speaker and desktop, against ffmpeg", Promise::AtMost, 2, "times"},
    {"playUnseenStream", "ratio", "the network check's stream, against ffmpeg", Promise::AtMost, 1.5, "times"},
    {"hearPresenterOnly", "share", "a stream without its video, against before", Promise::AtMost, 0.33, "times"},
    {"hearPresenterOnly", "videoBytes", "and what still comes of the video", Promise::AtMost, 0, "bytes/s"},
    {"watchStreams", "percentOfCore", "observing and measuring four streams", Promise::AtMost, 1, "% of a core"},
    {"showLiveStream", "msUntilPicture", "first picture once its key frame has come", Promise::AtMost, 100, "ms"},
    {"slideBusyScreen", "", "painting a busy screen that slides by", Promise::AtMost, 4, "ms"},
    {"openNestedScreen", "growth", "a screen of 16 levels, against one of 8", Promise::AtMost, 3, "times"},
    {"restIdle", "paintings", "an idle window paints", Promise::AtMost, 0, "times"},
    {"restIdle", "percentOfCore", "an idle window", Promise::AtMost, 0.5, "% of a core"},
    {"restUnderSpinner", "pixelsEach", "a spinner of 60 x 60 has painted", Promise::AtMost, 70 * 70, "pixels"},
    {"restUnderSpinner", "percentOfCore", "a window with a spinner", Promise::AtMost, 2, "% of a core"},
    {"receiveData", "items_per_second", "small data messages received", Promise::AtLeast, 100'000, "a second"},
    {"keepOpen", "bytesEach", "a connection that stands open", Promise::AtMost, 100'000, "bytes"},
    {"loseServer", "answeredAfterSeconds", "a server back after 90 s answers", Promise::AtMost, 120, "s"},
    {"loseServer", "closedAfterSeconds", "a server that stays away is given up", Promise::AtMost, 120, "s"},
    {"followBroadcasts", "items_per_second", "broadcasts of a seminar followed", Promise::AtLeast, 20'000, "a second"},
    {"joinSeminar", "", "joining a seminar on this machine", Promise::AtMost, 150, "ms"},
    {"chatFast", "percentOfCore", "20 full messages a second in the chat", Promise::AtMost, 25, "% of a core"},
    {"chatLong", "megabytes", "10,000 more messages in the chat add", Promise::AtMost, 1, "MB"},
    {"drawOnFullPage", "", "one more point on a page with 2,000 lines", Promise::AtMost, 16, "ms"},
    {"turnPages", "megabytes", "300 pages turned to the last and back add", Promise::AtMost, 150, "MB"},
    {"watchRoom", "ratio", "the room with presenter and speaker, against ffmpeg", Promise::AtMost, 2.5, "times"},
    {"enterRoom", "", "from the name to the presenter's first picture", Promise::AtMost, 2500, "ms"},
    {"turnPhonePage", "", "painting a page with video that slides", Promise::AtMost, 6, "ms"},
    {"restInRoom", "paintings", "a room off air paints", Promise::AtMost, 0, "times"},
    {"playLongRecording", "msToPicture", "from a recording's start button to its picture", Promise::AtMost, 2500, "ms"},
    {"playLongRecording", "msToOtherPlace", "a seek, to the picture of that place", Promise::AtMost, 1000, "ms"},
    {"playLongRecording", "msToBoardOfEnd", "a seek across all that was drawn", Promise::AtMost, 200, "ms"},
    {"watchRecording", "ratio", "a recording with presenter and speaker, against ffmpeg", Promise::AtMost, 2.5,
     "times"},
    {"restInRecording", "paintings", "a paused recording paints", Promise::AtMost, 0, "times"},
    {"listContents", "", "from the portal's last answer to 50 painted contents", Promise::AtMost, 100, "ms"},
    {"startClient", "", "from the start to the main menu", Promise::AtMost, 300, "ms"},
};

std::optional<double> measured(const benchmark::BenchmarkReporter::Run& run, std::string_view counter)
{
    if (counter.empty())
        return run.GetAdjustedRealTime();
    const auto found = run.counters.find(std::string(counter));
    // A missing counter isn't an error: the caller leaves out the row.
    return found == run.counters.end() ? std::nullopt : std::optional<double>(found->second.value);
}

/// Why a benchmark gave up, or nothing. The library's releases name it differently.
template <class Run>
std::optional<std::string> failure(const Run& run)
{
    // Both branches can stand here because Run is a template parameter: the one not taken isn't
    // instantiated, so a field that the installed library lacks does no harm.
    if constexpr (requires { run.skip_message; })
        return run.skipped ? std::optional(run.skip_message) : std::nullopt;
    else
        return run.error_occurred ? std::optional(run.error_message) : std::nullopt;
}

// variant holds the run's arguments: startClient with loggedIn at 1 prints "from the start to the
// main menu, loggedIn:1".
void print(const Promise& promise, const std::string& variant, double figure)
{
    const std::string what = promise.what + (variant.empty() ? "" : ", " + variant);
    // The limit itself still counts as kept, so an AtMost promise of 0 holds when the figure is
    // exactly 0.
    const bool isKept = promise.kind == Promise::AtMost ? figure <= promise.figure : figure >= promise.figure;
    std::printf("%-56s %12.6g %12.6g", what.c_str(), figure, promise.figure);
    // Measured 3 against a promised 2 gives 1.50. Above 1 is bad for AtMost but good for AtLeast:
    // 25,000 against 20,000 is 1.25 and kept. A promise of 0 can't be divided by, so blanks hold
    // the column.
    if (promise.figure > 0)
        std::printf(" %8.2f", figure / promise.figure);
    else
        std::printf(" %8s", "");
    std::printf("  %-12s%s\n", promise.unit, isKept ? "" : "MISSED");
}

}  // namespace

bool PromisesReporter::ReportContext(const Context& /*context*/)
{
    std::printf("%-56s %12s %12s %8s\n", "", "measured", "promised", "ratio");
    // False would keep the library from running the benchmarks.
    return true;
}

void PromisesReporter::ReportRuns(const std::vector<Run>& runs)
{
    for (const Run& run : runs) {
        // Comes first, since a run that gave up may lack its counters or hold a time that means
        // nothing. Such a run is named even if it has no row in the table.
        if (const auto why = failure(run)) {
            std::printf("%s: %s\n", run.benchmark_name().c_str(), why->c_str());
            continue;
        }
        for (const Promise& promise : promises) {
            const auto figure = measured(run, promise.counter);
            if (run.run_name.function_name == promise.benchmark && figure)
                print(promise, run.run_name.args, *figure);
        }
    }
    // Into a pipe or file, stdout would hold the lines back until its buffer is full.
    std::fflush(stdout);
}

}  // namespace aulivo
