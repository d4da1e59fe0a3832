#pragma once

#include <list>

#include "service/contents/RecordedSeminar.h"
#include "service/media/RecordedMovie.h"
#include "service/rtmp/RtmpServer.h"
#include "service/seminar/Gateway.h"
#include "service/seminar/Settings.h"

namespace aulivo::service {

/// The recordings and documents that the service keeps, by their public keys. The server "recordings" has the data and
/// streams of recordings, "documents" the documents. A client gets the content that its session was made for, one
/// without "recording" or "document".
class Library {
public:
    Library(RtmpServer& server, Gateway& gateway, Settings& settings);

    [[nodiscard]] const QString& address() const { return _server.address(); }
    /// `more`: settings of its own, laid over the usual ones.
    void add(const QString& key, const RecordedSeminar& seminar, const Value& more = Value::record());
    /// `pages`: as a document's file has them.
    void addDocument(const QString& key, const Value& pages, const Value& books, const Value& more = Value::record());

    /// Has ffmpeg make the streams of a recording. Clients that ask for one too soon get none.
    void makeStreams(const RecordedSeminar& seminar);
    [[nodiscard]] bool areStreamsReady() const;

private:
    enum Type { Recording = 1, Document = 2 };

    [[nodiscard]] Value settingsFor(Type type) const;
    void serveRecordings();
    void makeStream(const QString& name, double seconds, int height);

    RtmpServer& _server;
    Gateway& _gateway;
    Settings& _settings;
    std::map<QString, Value> _contents;  // their settings
    std::map<QString, RecordedMovie> _streams;
    int _streamsToCome = 0;
};

}  // namespace aulivo::service
