#pragma once

#include <QStringList>
#include <deque>
#include <optional>
#include <vector>

#include "net/Entrance.h"
#include "net/relay/RelayAddress.h"

namespace aulivo {

/// In which order a member of the audience tries the seminar's relays, as on a sheet of paper: a line for those that
/// are tried at the same time. What has failed leads on to the next line, whatever it was:
///
///     RelayOrder order({.takesAny = true});
///     while (order.next() && !answers(order.relays())) {}
class RelayOrder {
public:
    struct Occasion {
        QString recommendedEdge = {};  ///< by the service, in place of the present one
        bool takesAny = false;         ///< before it fails; who was sent away from a relay would be sent away again
        Entrance former = Entrance::Unknown;  ///< of the relay that served last
    };

    explicit RelayOrder(const Occasion& occasion);

    [[nodiscard]] bool next();  ///< the configuration goes along; false: nobody is left
    void refused();             ///< it has answered, and lets nobody in
    void setTried(const RelayAddress& relay) { _tried += relay.address; }

    // Whose turn it is
    [[nodiscard]] const std::vector<RelayAddress>& relays() const { return _relays; }  ///< a CDN stands alone
    [[nodiscard]] QString recommendedEdge() const;                                     ///< if it is among them
    [[nodiscard]] bool isUsual() const { return _line.isUsual; }
    [[nodiscard]] bool isLeftAtFirstFailure() const;  ///< whatever the others would say

private:
    enum Group { FormerRelay, CustomRelays, RecommendedEdge, Edges, BehindEdges, Cdn };
    struct Line {
        bool isOfPrimary = false;  // else of the secondary relay
        std::vector<Group> groups;
        bool isUsual = true;          // else only for those that had no turn yet, until none is left
        bool isForUnreached = false;  // an edge that has refused speaks for its relay
        QString trace = {};
    };

    void placeFormer(Entrance entrance);
    void addUsualOrder();
    void addWhatIsLeftOut();
    void turnTo(const Line& line);
    [[nodiscard]] std::vector<RelayAddress> relaysOf(Group group) const;
    [[nodiscard]] bool isDue(const RelayAddress& relay) const;

    QString _recommendedEdge;
    std::optional<RelayAddress> _former;  // if it has a place of its own
    std::deque<Line> _lines;              // still to come
    Line _line;
    std::vector<RelayAddress> _relays;
    QStringList _tried;
};

}  // namespace aulivo
