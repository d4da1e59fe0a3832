#pragma once

#include "clientAnalyzer/logs/CenterServerCallSender.h"

namespace aulivo {

/// Tells the center server once a minute how well the seminar arrives and at whom: one line of labelled values.
class ClientInfoSender final : public CenterServerCallSender {
public:
    static constexpr double INTERVAL = 60'000;

    ClientInfoSender();

protected:
    void send(const Records& datas) override;
};

}  // namespace aulivo
