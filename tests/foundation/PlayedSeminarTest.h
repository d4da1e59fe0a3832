#pragma once

#include <gtest/gtest.h>

#include "member/Member.h"
#include "support/waitFor.h"

namespace aulivo::testing {

/// A seminar that Anna presents, and a client that joins and leaves it.
class PlayedSeminarTest : public ::testing::Test {
protected:
    PlayedSeminarTest() { seminar.play("Anna presents"); }

    service::RtmpApplication& server(const char* name) { return seminar.server().application(name); }

    /// How many clients each server has, in the order in which they are joined.
    QList<int> connected()
    {
        QList<int> counts;
        for (const char* name : {"center", "whiteboard", "relay"})
            counts += server(name).connectedClients();
        return counts;
    }

    bool joins()
    {
        member.login();
        member.join();
        return waitFor([this] { return member.isInRoom(); });
    }

    bool hears(const QString& type)
    {
        return waitFor([&] { return member.hasHeard(type); });
    }

    service::Seminar seminar;
    Member member{seminar};
    const QList<int> nobody = {0, 0, 0};
    const QList<int> one = {1, 1, 1};
};

}  // namespace aulivo::testing
