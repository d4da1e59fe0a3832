#include "service/seminar/Board.h"

#include <QBuffer>
#include <QPainter>

#include "runtime/encoding/Json.h"
#include "runtime/object/Error.h"
#include "service/seminar/Center.h"

namespace aulivo::service {
namespace {

constexpr int author = 1'000'000;  // of what the script draws; clients count from 1

/// A page can be told by its number of discs.
QByteArray pictureOf(int page)
{
    QImage picture(1048, 786, QImage::Format_RGB32);
    picture.fill(Qt::white);
    QPainter painter(&picture);
    painter.fillRect(0, 0, picture.width(), 90, QColor::fromHsv(page * 70 % 360, 160, 200));
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setBrush(Qt::darkGray);
    for (int i = 0; i < page; ++i)
        painter.drawEllipse(60 + i % 8 * 120, 150 + i / 8 * 120, 90, 90);
    painter.end();
    QByteArray png;
    QBuffer buffer(&png);
    picture.save(&buffer, "PNG");
    return png;
}

}  // namespace

Board::Board(RtmpServer& server, Script& script) : _server(server.application("whiteboard"))
{
    for (int i = 0; i < 3; ++i)
        addPage();
    serve(server.web());
    script.teach("the board shows page NUMBER", this, &Board::show);
    script.teach("the board shows the line VALUE", this, &Board::draw);  // "[[10, 10], [200, 150]]"
    script.teach("the board shows the text TEXT", this, &Board::write);
    script.teach("the board is cleared", this, &Board::clear);
    script.teach("the last mark is undone", this, &Board::undo);
}

void Board::serve(HttpSite& site)
{
    site.set("/board/", [](const HttpRequest& request) {
        const int page = request.path.section(u'/', -1).section(u'.', 0, 0).toInt();
        return HttpResponse{.body = pictureOf(page), .type = "image/png"};
    });
    _server.onConnected = [this](RtmpPeer& client) {
        client.call("callGateway", {"onConnectSucsses", Value::record({{"id", ++_lastClient}})});
    };
    const auto answer = [this](const char* question, const char* method, std::function<Value()> content) {
        _server.setMethod(question, [method, content = std::move(content)](RtmpPeer& client, const auto&) {
            client.call("callGateway", {method, content()});
            return nullptr;
        });
    };
    answer("getCurrentPageData", "setCurrentPageData", [this] { return _pages[_current]; });
    answer("getAllPageData", "setAllPageData", [this] { return allPages(); });
    answer("getBookData", "receiveBookData", [] { return json::parse(uR"({"data": [{"id": 1, "name": "Plan"}]})"_s); });
    _server.setMethod("pinging", [this](RtmpPeer&, const auto&) {
        broadcast("keepAliveWhiteboardServer", "");
        return nullptr;
    });
}

void Board::addPage()
{
    const auto number = QString::number(_pages.size() + 1);
    _pages.push_back(Value::record({{"image", u"board/%1.png"_s.arg(number)},
                                    {"text", Value::list()},
                                    {"scale", json::parse("[[100, 0], [0, 0]]")},
                                    {"point", Value::list()},
                                    {"isSwf", false},
                                    {"presentation", json::parse("[false, -1, -1]")},
                                    {"bookId", 1},
                                    {"comment", u"Page "_s + number}}));
}

void Board::show(const QString& number)
{
    const auto wanted = number.toUInt() - 1;
    if (wanted >= _pages.size())
        throw Error(u"The board has no page "_s + number);
    const auto old = std::exchange(_current, wanted);
    broadcast("receiveChangePage", Value::record({{"newPage", wanted},
                                                  {"text", Value::list()},
                                                  {"scale", _pages[wanted]["scale"]},
                                                  {"large", _pages[wanted]},
                                                  {"small", _pages[old]}}));
}

void Board::draw(const QString& line)
{
    const auto points = json::parse(line);
    const auto style = json::parse("[3, 16711680, 100]");
    auto mark = Value::list({style});
    for (const Value& point : points.items())
        mark.append(point);
    put(mark);
    broadcast("receiveDrawInit", Value::record({{"data", Value::list({style, points[0]})}}));
    broadcast("receiveDrawPoint", Value::record({{"data", points}}));
}

void Board::write(const QString& text)
{
    const auto mark = Value::record(
        {{"text", text}, {"width", 300}, {"height", 40}, {"xPos", 40}, {"yPos", 300}, {"size", 20}, {"color", 255}});
    put(mark);
    broadcast("receiveSetText", mark.deepCopy());
}

void Board::undo()
{
    const auto marks = _pages[_current]["point"];
    if (marks.size() > 0)
        Value(marks).removeAt(marks.size() - 1);
    broadcast("receiveUndo", _current);
}

void Board::clear()
{
    _pages[_current].set("point", Value::list());
    broadcast("receiveClearPage", _current);
}

void Board::put(const Value& mark)
{
    _pages[_current]["point"].append(mark);
}

void Board::broadcast(const QString& method, const Value& result)
{
    _server.stream(Center::communicationStream)
        .send({"onMulticast", Value::record({{"method", method}, {"result", result}, {"to", "0"}, {"uid", author}})});
}

Value Board::allPages() const
{
    auto all = Value::record({{"page", _current}});
    for (const auto& [key, value] : _pages.front().entries()) {
        auto values = Value::list();
        for (const Value& page : _pages)
            values.append(page[key]);
        all.set(key, values);
    }
    return all;
}

}  // namespace aulivo::service
