#pragma once

#include <QByteArray>

class QNetworkReply;
class QNetworkRequest;

namespace aulivo {

/// What has come of an answer that was interrupted. Most servers can go on from there.
class PartialAnswer {
public:
    [[nodiscard]] bool keep(QNetworkReply& reply);  ///< false: all has to come anew
    [[nodiscard]] qint64 size() const { return _bytes.size(); }

    void askForRest(QNetworkRequest& request) const;  ///< if the file is still the same by then
    [[nodiscard]] bool isContinuedBy(const QNetworkReply& reply) const;
    [[nodiscard]] bool isRefusedBy(const QNetworkReply& reply) const;  ///< who sends no rest, or another one
    [[nodiscard]] QByteArray with(const QByteArray& rest) const { return _bytes + rest; }

private:
    QByteArray _bytes;
    QByteArray _version;
};

}  // namespace aulivo
