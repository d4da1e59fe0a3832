#pragma once

#include "runtime/time/Timer.h"
#include "service/rtmp/RtmpServer.h"
#include "service/seminar/Script.h"

namespace aulivo::service {

/// The whiteboard: its server, its pages, and what is drawn on them. What somebody does there, a client or the script,
/// is kept for those who come later and told to everybody.
class Board {
public:
    Board(RtmpServer& server, Script& script);

private:
    void serve(HttpSite& site);
    void teach(Script& script);

    using Data = const Value&;
    using Operation = std::function<void(Data data)>;
    void operate(const QString& operation, Data data, int author);
    void addOperations();
    void addMarks();

    [[nodiscard]] bool isPage(int index) const { return index >= 0 && index < std::ssize(_pages); }
    Value& addPage(const QString& image, const QString& comment);
    void newPage(Data data);
    void setImage(const QString& broadcast, Data data);
    void changePage(int index);
    void deletePages(Data indexes);
    void deleteAllPages();

    void broadcast(const QString& method, Data result);
    void sayThatItIsThere();
    [[nodiscard]] Value allPages() const;

    RtmpApplication& _server;
    std::map<QString, Operation> _operations;
    std::vector<Value> _pages;  ///< as clients get them
    std::size_t _current = 0;
    bool _isUploading = false;    ///< pages that come now don't show yet
    int _author = 0;              ///< of the present operation
    std::map<int, Value> _lines;  ///< the latest of each author
    int _lastClient = 0;
    std::shared_ptr<Timer> _keepAlive = make<Timer>(10'000);
};

}  // namespace aulivo::service
