#pragma once

#include "service/rtmp/RtmpServer.h"
#include "service/seminar/Script.h"

namespace aulivo::service {

/// The whiteboard: its server, its pages, and what is drawn on them.
class Board {
public:
    Board(RtmpServer& server, Script& script);

private:
    void serve(HttpSite& site);
    void addPage();
    void show(const QString& number);
    void draw(const QString& points);
    void write(const QString& text);
    void undo();
    void clear();

    void put(const Value& mark);  ///< on the present page
    void broadcast(const QString& method, const Value& result);
    [[nodiscard]] Value allPages() const;

    RtmpApplication& _server;
    std::vector<Value> _pages;  ///< as clients get them
    std::size_t _current = 0;
    int _lastClient = 0;
};

}  // namespace aulivo::service
