/*
 * Builds sample seminars and a document and puts them into a library, each under its key. The
 * helpers before fill() only make data; fill() adds settings such as titles, flags and
 * questionnaires and is where the library is changed. The seminar with everything is kept in a
 * variable because it is needed twice, for its entry and at the end for its streams.
 */
#include "service/contents/Shelf.h"

#include "service/seminar/questionnaire.h"

namespace aulivo::service {
namespace {

// Codes for RecordedScene::does(). A drawing without a time, as in pagesOfDocument(), has its code
// as the first field instead.
constexpr int line = 503;
constexpr int point = 504;
constexpr int text = 508;
constexpr int shape = 509;

void drawTriangle(RecordedScene& scene, double at, int page)
{
    // The line begins at 150, 300 and gets a point every 0.6 s; the last is the start again and
    // closes the triangle. Begun at 4, it has its points at 4.6, 5.2 and 5.8.
    scene.does(at, page, line, {1, 150, 300, 0xC53030, 4, 100});
    for (const auto& [x, y] : {std::pair(260, 120), {370, 300}, {150, 300}})
        scene.does(at += 0.6, page, point, {1, x, y});
}

/// Scenes are played second, first, last.
RecordedSeminar seminarWithEverything()
{
    RecordedSeminar seminar;
    seminar.presenter = {{"anna", 150}};
    seminar.audience = {{"ben", 30}};
    seminar.sharing = {{"desktop", 20}};
    seminar.movie = {{"movie", 20}};
    seminar.speeds = {1, 1.5, 2};
    seminar.resolutions = {360, 240};
    // Indexes of the scenes in the order they are told below. Without scene 3, the opening plays
    // from 0 to 60 s, the plan to 120 s and the end to 150 s. Anna's one file runs through all of
    // this, so the last argument of presents() has to be the start of the scene: 0, 60 or 120.
    // Whoever changes the order or a length must change these, too.
    seminar.order = {1, 0, 3, 2};
    seminar.leftOut = {3};
    // Pictures count from 1, pages from 0: turnsTo(0, 1) shows board/2.jpg.
    for (int page = 1; page <= 4; ++page)
        seminar.page(u"board/%1.jpg"_s.arg(page));

    auto& plan = seminar.scene(60, u"The plan"_s);
    plan.chapter(0, u"What a seminar needs"_s);
    plan.chapter(20, u"A question from Kyoto"_s);
    plan.presents(0, u"Anna"_s, 0, 60);
    plan.turnsTo(0, 1);
    drawTriangle(plan, 4, 1);
    plan.speaks(20, u"Ben"_s);
    plan.stopsSpeaking(40);
    plan.says(22, u"Carla"_s, u"I have wondered about that, too"_s);
    plan.turnsTo(45, 2);
    plan.does(47, 2, text, {"This is where we are", 5, 60, 200, 0x2B6CB0, 400, 40});

    auto& opening = seminar.scene(60, u"Opening"_s);
    opening.chapter(0, u"Welcome"_s);
    opening.chapter(10, u"Who is here, where everybody comes from, and what we would like to know at the end"_s);
    opening.chapter(40, u"A short movie"_s);
    opening.presents(0, u"Anna"_s);
    opening.turnsTo(0, 0);
    opening.says(2, u"Ben"_s, u"Good evening from Kyoto"_s);
    opening.says(5, u"Anna"_s, u"Welcome! We begin with the plan."_s);
    opening.goesAway(25, u"Anna"_s);
    opening.goesAway(32, u"Anna"_s, false);
    opening.movie(40, RecordedScene::Plays, 0, false);
    opening.movie(55, RecordedScene::Gone);

    auto& end = seminar.scene(30, u"The end"_s);
    end.presents(0, u"Anna"_s, 0, 120);
    end.turnsTo(0, 3);
    end.sharesDesktop(5);
    end.closesDesktop(20);
    end.says(22, u"Ben"_s, u"Thank you!"_s);

    // Scene 3, the one in leftOut: its 10 s are not part of the 150 s in all.
    seminar.scene(10, u"Before the doors open"_s).presents(0, u"Anna"_s);
    return seminar;
}

RecordedSeminar shortSeminar()
{
    // The stream has the name and length of Anna's in seminarWithEverything(). fill() calls
    // makeStreams() for that seminar alone, so a new name here would not be covered by that call.
    // The scene uses 120 of the 150 s.
    RecordedSeminar seminar;
    seminar.presenter = {{"anna", 150}};
    seminar.page(u"board/1.jpg"_s);
    auto& scene = seminar.scene(120, u"セミナーの始め方"_s);
    scene.presents(0, u"Anna"_s);
    scene.turnsTo(0, 0);
    return seminar;
}

/// The second book comes first; the picture of one page is lost.
Value pagesOfDocument()
{
    auto pages = Value::list();
    for (int page = 1; page <= 12; ++page) {
        const QString picture = page == 7 ? u"board/lost.jpg"_s : u"board/%1.jpg"_s.arg(page);
        auto drawings = Value::list();
        // Pages 3, 6, 9 and 12 have one drawing, the others an empty list.
        if (page % 3 == 0)
            drawings.append(Value::list({shape, 5, 40, 290, 0xC53030, 400, 50}));
        // Pages 1 to 8 are in book 1, 9 to 12 in book 2. They stay in this order; it is the list
        // of books given to addDocument() that names book 2 first.
        pages.append(
            Value::record({{"image", Value::list({1, picture})}, {"tool", drawings}, {"bookId", page <= 8 ? 1 : 2}}));
    }
    return pages;
}

}  // namespace

void shelf::fill(Library& library)
{
    const auto description =
        u"Anna shows what happens between a key that is typed in and the first picture.\r\n\r\n"
        u"You will see how the client finds its way to the servers, what it does when one of them is gone, and why "
        u"the clock of a recording follows nobody."_s;
    const auto everything = seminarWithEverything();
    library.add(u"recording"_s, everything,
                Value::record({{"description", description},
                               {"inductionUrl", "https://example.com/more"},
                               {"streamFmsAddress", library.address()},  // its CDN: has all resolutions
                               {"streamApplicationName", "recordings"},
                               {"streamInstanceName", "cdn"}}));

    // The same questions are asked before and after the seminar.
    const auto questions = Value::list({Value::record({{"id", 2}, {"xml", questionnaire}})});
    library.add(u"guarded"_s, shortSeminar(),
                Value::record({{"title", "セミナーの始め方：発表者のための長い長い題名の例"},
                               {"description", "録画"},
                               {"password", "open"},
                               {"beforeResearchXML", questions},
                               {"afterResearchXML", questions},
                               {"useUserNameInput", "1"},
                               {"isLayoutProtect", "1"},
                               {"defaultPlayerLayout", 3}}));
    library.add(u"private"_s, shortSeminar(), Value::record({{"title", "Not for everybody"}, {"isPublic", 0}}));
    library.add(u"broken"_s, RecordedSeminar(), Value::record({{"title", "A recording whose data is lost"}}));
    library.addDocument(u"document"_s, pagesOfDocument(),
                        Value::list({Value::list({2, "Appendix"}), Value::list({1, "Plan"})}),
                        Value::record({{"title", "Handout"}, {"description", "The slides of the seminar"}}));
    library.makeStreams(everything);
}

}  // namespace aulivo::service
