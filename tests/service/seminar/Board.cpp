/*
 * Serves a shared whiteboard: it holds the pages as values in the form that clients receive and
 * tells everybody what is done to them. Clients' multicast calls and the script's sentences both
 * end in operate, which finds the named operation in a table filled by addOperations and addMarks.
 * Many entries first change the stored pages and then broadcast, so that somebody who asks for the
 * pages later gets what the others have already heard. The list of pages is never empty once the
 * constructor has added its three, and much of the code indexes the current page without asking.
 */
#include "service/seminar/Board.h"

#include <QPainter>
#include <QRegularExpression>

#include "runtime/encoding/Json.h"
#include "runtime/object/Error.h"
#include "service/seminar/Center.h"

namespace aulivo::service {
namespace {

constexpr int scriptAuthor = 1'000'000;  // of what the script draws; clients count from 1

/// A page can be told by its number of discs. It has the pictures N.jpg and N_s.jpg, a small one; a slide N.swf also
/// has N_mobile.jpg.
HttpResponse pictureOf(const QString& path)
{
    // "/board/4_s.jpg" gives "4" and "_s". The number may not begin with 0, so "/board/0.jpg" gets
    // a 404, and so does a slide "/board/5.swf", which doesn't end in ".jpg".
    static const QRegularExpression form(uR"(/([1-9]\d*)(_s|_mobile)?\.jpg$)"_s);
    const auto name = form.match(path);
    if (!name.hasMatch())
        return HttpResponse::error(404);
    const int page = name.captured(1).toInt();
    QImage picture(1048, 786, QImage::Format_RGB32);
    picture.fill(Qt::white);
    QPainter painter(&picture);
    // The remainder keeps the hue within the 0 to 359 that fromHsv takes: page 1 has 70, page 6
    // has 420 % 360 = 60.
    painter.fillRect(0, 0, picture.width(), 90, QColor::fromHsv(page * 70 % 360, 160, 200));
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setBrush(Qt::darkGray);
    // Eight discs make a row. The tenth, i = 9, is in column 1 of row 1, at x = 180 and y = 270.
    // Five rows fit into the height, so discs after the fortieth are cut off or not seen.
    for (int i = 0; i < page; ++i)
        painter.drawEllipse(60 + i % 8 * 120, 150 + i / 8 * 120, 90, 90);
    // The painter has to let go of the picture before the picture is replaced by its scaled copy.
    painter.end();
    // 1048 x 786 and 120 x 90 are both 4:3, so ignoring the ratio distorts nothing. A "_mobile"
    // picture keeps the full size.
    if (name.captured(2) == u"_s")
        picture = picture.scaled(120, 90, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    return HttpResponse::picture(picture);
}

}  // namespace

// The handlers and sentences registered here capture this, so the board has to live as long as the
// server and the script may call them.
Board::Board(RtmpServer& server, Script& script) : _server(server.application("whiteboard"))
{
    // Pictures count from 1 but pages from 0, so "board/1.jpg" is on page 0.
    for (int i = 1; i <= 3; ++i)
        addPage(u"board/%1.jpg"_s.arg(i), u"Page %1"_s.arg(i));
    addOperations();
    addMarks();
    serve(server.web());
    teach(script);
}

void Board::serve(HttpSite& site)
{
    site.set("/board/", [](const HttpRequest& request) { return pictureOf(request.path); });
    // The number is raised before it is sent, so the first client gets 1. The 0 with which _author
    // begins thus belongs to no client.
    _server.onConnected = [this](RtmpPeer& client) {
        client.call("callGateway", {"onConnectSucsses", Value::record({{"id", ++_lastClient}})});
    };
    // The content doesn't go back as the result of the question, which is null, but in a call of
    // its own to the client who asked. It is made anew for each question, so it shows the pages as
    // they are then.
    const auto answer = [this](const char* question, const char* method, std::function<Value()> content) {
        _server.setMethod(question, [method, content = std::move(content)](RtmpPeer& client, const auto&) {
            client.call("callGateway", {method, content()});
            return nullptr;
        });
    };
    answer("getCurrentPageData", "setCurrentPageData", [this] { return _pages[_current]; });
    answer("getAllPageData", "setAllPageData", [this] { return allPages(); });
    answer("getBookData", "receiveBookData", [] { return json::parse(uR"({"data": [{"id": 1, "name": "Plan"}]})"_s); });
    // The author is the id that the call itself carries. An operation that the board doesn't know
    // throws from here.
    _server.setMethod("multicast", [this](RtmpPeer&, const auto& arguments) {
        operate(arguments[0]["serverMethode"].toText(), arguments[0]["data"], arguments[0]["id"].toInt32());
        return nullptr;
    });
    // The calls are carried out in the order of the list, which matters where an addPoint
    // continues the line of an addInitPoint before it. If one throws, those before it stay done
    // and the rest are left out.
    _server.setMethod("multicastMultipleData", [this](RtmpPeer&, const auto& arguments) {
        for (const Value& call : arguments[0].items())
            operate(call["serverMethode"].toText(), call["data"], call["id"].toInt32());
        return nullptr;
    });
    _server.setMethod("pinging", [this](RtmpPeer&, const auto&) {
        sayThatItIsThere();
        return nullptr;
    });
    // The sign of life goes out with every tick of the timer, besides the one that each "pinging"
    // brings.
    _keepAlive->addEventListener(Timer::timer, [this] { sayThatItIsThere(); });
    _keepAlive->start();
}

void Board::teach(Script& script)
{
    // The sentences outlive this method, so they hold copies of does, which itself holds only
    // this.
    const auto does = [this](const QString& operation, Data data) { operate(operation, data, scriptAuthor); };

    // Pages
    script.teach("the board shows page NUMBER", [=, this](const auto& words) {
        // Sentences count pages from 1, so "page 2" is index 1. A word that isn't a number becomes
        // 0, hence index -1, and is refused. changePage would silently ignore a missing page; the
        // check makes the script fail instead.
        if (!isPage(words[0].toInt() - 1))
            throw Error(u"The board has no page "_s + words[0]);
        does(u"changePage"_s, words[0].toInt() - 1);
    });
    script.teach("the board gets a page",
                 [=](const auto&) { does(u"newPage"_s, Value::record({{"imageComment", ""}})); });
    script.teach("the board gets the picture PATH", [=, this](const auto& words) {  // "board/4.jpg", "board/5.swf"
        // The order matters. The loading flag keeps newPage from turning to the new page, and the
        // picture goes to the last page, which has to exist by then. Only after the flag is taken
        // back does changePage show it: with three pages before, the size is now 4 and the index
        // 3.
        const QString setImage = words[0].endsWith(u".swf"_s) ? u"setSwfImagePath"_s : u"setOriginalImagePath"_s;
        does(u"setImageLoadingFlag"_s, words[0]);
        does(u"newPage"_s, Value::record({{"imageComment", words[0]}}));
        does(setImage, Value::record({{"imagePath", words[0]}}));
        does(u"setImageLoadingFlag"_s, false);
        does(u"changePage"_s, _pages.size() - 1);
    });
    // The operation takes a list of indexes, even for a single page.
    script.teach("the board loses page NUMBER",
                 [=](const auto& words) { does(u"deletePages"_s, Value::list({words[0].toInt() - 1})); });
    // The number of pages is only passed along; the operation doesn't look at it.
    script.teach("the board loses all pages", [=, this](const auto&) { does(u"deleteAllPage"_s, _pages.size()); });

    // What is on them
    script.teach("the board shows the line VALUE", [=](const auto& words) {  // "[[10, 10], [200, 150]]"
        const auto points = json::parse(words[0]);
        // For "[[10, 10], [200, 150]]" the line begins as [[3, 16711680, 100], [10, 10]]. addPoint
        // then appends both points, so the first one is in it twice.
        const auto start = Value::list({json::parse("[3, 16711680, 100]"), points[0]});
        does(u"addInitPoint"_s, Value::record({{"data", start}}));
        does(u"addPoint"_s, Value::record({{"data", points}}));
    });
    script.teach("the board shows the text TEXT", [=](const auto& words) {
        auto text = json::parse(uR"({"width": 300, "height": 40, "xPos": 40, "yPos": 300, "size": 5, "color": 255})"_s);
        // The words are set after parsing, so quotes or backslashes in them can't break the JSON.
        text.set("text", words[0]);
        does(u"setText"_s, text);
    });
    script.teach("the board shows the shape NUMBER at VALUE", [=](const auto& words) {  // [x, y, width, height]
        const auto place = json::parse(words[1]);
        does(u"setMaterial"_s, Value::record({{"type", words[0].toInt()},
                                              {"color", 0x008040},
                                              {"xPos", place[0]},
                                              {"yPos", place[1]},
                                              {"width", place[2]},
                                              {"height", place[3]},
                                              {"id", ""}}));
    });
    // _current is read when the sentence is played, not when it is taught, so the mark goes from
    // the page shown at that moment.
    script.teach("the last mark is undone", [=, this](const auto&) { does(u"undo"_s, _current); });
    script.teach("the board is cleared", [=, this](const auto&) { does(u"clearPage"_s, _current); });

    // How they are looked at
    script.teach("the board is zoomed to NUMBER per cent at VALUE", [=](const auto& words) {  // where the page begins
        const double percent = words[0].toDouble();
        // 150 per cent is sent as [150, 50]. The zoom and the place are two operations, which fill
        // the two halves of the page's "scale".
        does(u"setScale"_s, Value::list({percent, percent - 100}));
        does(u"setDragPointData"_s, json::parse(words[1]));
    });
    script.teach("the board is moved to VALUE",
                 [=](const auto& words) { does(u"setDragPoint"_s, json::parse(words[0])); });
    script.teach("the pointer is at VALUE", [=](const auto& words) {
        does(u"sendMouseShow"_s, Value::record({{"data", true}}));
        does(u"sendMousePoint"_s, Value::record({{"data", json::parse(words[0])}}));
    });
    script.teach("the pointer goes", [=](const auto&) { does(u"sendMouseShow"_s, Value::record({{"data", false}})); });
}

// What people do

void Board::operate(const QString& operation, Data data, int author)
{
    const auto found = _operations.find(operation);
    if (found == _operations.end())
        throw Error(u"The board knows no "_s + operation);
    // Set before the operation runs, because the marks choose the author's line by it and
    // broadcast sends it as "uid".
    _author = author;
    found->second(data);
}

void Board::addOperations()
{
    _operations["newPage"] = [this](Data data) { newPage(data); };
    _operations["changePage"] = [this](Data data) { changePage(data.toInt32()); };
    _operations["deletePages"] = [this](Data data) { deletePages(data); };
    _operations["deleteAllPage"] = [this](Data) { deleteAllPages(); };
    // Both kinds of picture are stored alike; they differ only in the method that clients hear.
    _operations["setOriginalImagePath"] = [this](Data data) { setImage("receiveSetOriginalImage", data); };
    _operations["setSwfImagePath"] = [this](Data data) { setImage("receiveSetSwfImagePath", data); };
    _operations["setImageLoadingFlag"] = [this](Data data) {
        // The data may be a path or false: its truth is kept, while clients get the value as it
        // came.
        _isUploading = data.truth();
        broadcast("receiveSetImageLoadingFlag", data);
    };
    _operations["fixDraw"] = [](Data) {};  // its points have come already

    // Slides that play
    _operations["playFromStep"] = [this](Data data) { broadcast("receivePlayFromStep", data["step"]); };
    _operations["playFromPosition"] = [this](Data data) { broadcast("receivePlayFromPosition", data); };
    _operations["pauseAtStepEnd"] = [this](Data data) { broadcast("receivePauseAtStepEnd", data["step"]); };
    _operations["pauseAtPosition"] = [this](Data data) { broadcast("receivePauseAtPosition", data["position"]); };
    // "presentation" begins as [false, -1, -1]; the position goes to index 1 and the step to index
    // 2. Neither is broadcast, so clients find them only in the page data. A page that doesn't
    // exist makes at() throw.
    const auto keep = [this](Data page, int index, Data value) {
        _pages.at(page.toUInt32())["presentation"].set(index, value);
    };
    _operations["setAnimationPosition"] = [=](Data data) { keep(data["page"], 1, data["position"]); };
    _operations["setAnimationStep"] = [=](Data data) { keep(data["page"], 2, data["step"]); };
}

void Board::addMarks()
{
    // Wraps a mark so that it is kept first and told afterwards. If keeping it throws, as for a
    // page that is gone, nobody hears of it.
    const auto add = [this](const char* operation, const char* method, Operation keep) {
        _operations[operation] = [this, method, keep = std::move(keep)](Data data) {
            keep(data);
            broadcast(method, data);
        };
    };
    const auto put = [this](Data mark) { _pages[_current]["point"].append(mark); };
    add("addInitPoint", "receiveDrawInit", [=, this](Data data) {
        // The copy separates the line from the message that brought it. The page and _lines are
        // meant to hold the same list: addPoint appends to _lines alone, and the page has to grow
        // with it.
        _lines[_author] = data["data"].deepCopy();
        put(_lines[_author]);
    });
    add("addPoint", "receiveDrawPoint", [this](Data data) {
        for (const Value& point : data["data"].items())
            _lines[_author].append(point);
    });
    add("setMaterial", "receiveMaterialData", [=](Data data) { put(Value::list({0, data.deepCopy()})); });
    add("setText", "receiveSetText", [=](Data data) { put(data.deepCopy()); });
    // Takes away the newest mark of the page, whoever made it. On a page without marks nothing is
    // removed, but the undo is still told.
    add("undo", "receiveUndo", [this](Data page) {
        auto marks = _pages.at(page.toUInt32())["point"];
        if (marks.size() > 0)
            marks.removeAt(marks.size() - 1);
    });
    // The page gets a new list instead of having its old one emptied, so points added later to an
    // earlier line don't reappear on it.
    add("clearPage", "receiveClearPage", [this](Data page) { _pages.at(page.toUInt32()).set("point", Value::list()); });

    // "scale" is a pair, [[100, 0], [0, 0]] at first: the zoom at index 0 and the place at index
    // 1. Both drag operations set the latter and are told alike.
    const auto setScroll = [this](Data point) { _pages[_current]["scale"].set(1, point); };
    add("setScale", "receiveScale", [this](Data zoom) { _pages[_current]["scale"].set(0, zoom); });
    add("setDragPoint", "receiveMovePoint", setScroll);
    add("setDragPointData", "receiveMovePoint", setScroll);
    add("sendMouseShow", "receiveMouseShow", [](Data) {});
    add("sendMousePoint", "receiveMousePoint", [](Data) {});
}

// Pages

Value& Board::addPage(const QString& image, const QString& comment)
{
    // allPages takes its keys from the first page, so every page needs the same fields. The
    // reference that is returned holds only until the vector changes again.
    return _pages.emplace_back(Value::record({{"image", image},
                                              {"text", Value::list()},
                                              {"scale", json::parse("[[100, 0], [0, 0]]")},
                                              {"point", Value::list()},
                                              {"isSwf", false},
                                              {"presentation", json::parse("[false, -1, -1]")},
                                              {"bookId", 1},
                                              {"comment", comment}}));
}

void Board::newPage(Data data)
{
    const Value page = addPage({}, data["imageComment"].toText());
    // With three pages and page 0 shown, the new one has index 3 and "oldPage" is 0. During an
    // upload _current stays at 0; otherwise it becomes 3.
    const auto old = _isUploading ? _current : std::exchange(_current, _pages.size() - 1);
    broadcast("receiveCreateNewPage",
              Value::record({{"newPage", _pages.size() - 1}, {"oldPage", old}, {"data", page}}));
}

void Board::setImage(const QString& method, Data data)
{
    // The picture belongs to the page added last, which during an upload isn't the one shown.
    _pages.back().set("image", data["imagePath"]);
    broadcast(method, data["imagePath"]);
}

void Board::changePage(int index)
{
    if (!isPage(index))
        return;  // it was deleted while somebody turned to it
    // "large" is the page turned to and "small" the one left, so the old index has to be saved
    // before it is overwritten.
    const auto old = std::exchange(_current, index);
    broadcast("receiveChangePage", Value::record({{"newPage", _current},
                                                  {"text", Value::list()},
                                                  {"scale", _pages[_current]["scale"]},
                                                  {"large", _pages[_current]},
                                                  {"small", _pages[old]}}));
}

void Board::deletePages(Data indexes)
{
    // Indexes shift when pages go, so the shown page itself is remembered. If page 2 of 0, 1 and 2
    // is shown and page 0 goes, it is found again at index 1; if it is deleted itself, index 0 is
    // shown.
    const Value shown = _pages[_current];
    std::vector<Value> left;
    for (int i = 0; i < std::ssize(_pages); ++i) {
        // An index without a page matches nothing and so has no effect.
        if (std::ranges::none_of(indexes.items(), [i](Data index) { return index.toInt32() == i; }))
            left.push_back(_pages[i]);
    }
    // Keeps the list from becoming empty: deleteAllPages puts a blank page there and sends its own
    // news instead of the one below.
    if (left.empty())
        return deleteAllPages();
    _pages = left;
    const auto stillThere = std::ranges::find(_pages, shown);
    _current = stillThere == _pages.end() ? 0 : stillThere - _pages.begin();
    broadcast("receiveDeletePage", Value::record({{"deletePage", indexes},
                                                  {"page", _current},
                                                  {"scale", _pages[_current]["scale"]},
                                                  {"data", _pages[_current]}}));
}

void Board::deleteAllPages()
{
    _pages.clear();
    _current = 0;
    // The blank page takes index 0, to which _current has just been set. Clients hear only its
    // "bookId".
    broadcast("receiveDeleteAllPage", addPage({}, {})["bookId"]);
}

// What everybody hears

void Board::broadcast(const QString& method, Data result)
{
    // Only the name of the stream comes from Center; the stream is one of the whiteboard's own
    // application.
    _server.stream(Center::communicationStream)
        .send({"onMulticast", Value::record({{"method", method}, {"result", result}, {"to", "0"}, {"uid", _author}})});
}

void Board::sayThatItIsThere()
{
    broadcast("keepAliveWhiteboardServer", "");
}

Value Board::allPages() const
{
    auto all = Value::record({{"page", _current}});
    // Turns the pages into columns: images a, b and c become "image": [a, b, c], and so on for
    // each field, beside the index of the shown page. front() needs at least one page.
    for (const auto& [key, value] : _pages.front().entries()) {
        auto values = Value::list();
        for (const Value& page : _pages)
            values.append(page[key]);
        all.set(key, values);
    }
    return all;
}

}  // namespace aulivo::service
