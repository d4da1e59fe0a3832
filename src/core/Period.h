#pragma once

#include <optional>
#include <vector>

#include "runtime/value/Value.h"

namespace aulivo {

/// The time from the earliest to the latest of some dates; without dates it has no ends.
class Period {
public:
    explicit Period(const std::vector<std::optional<Date>>& dates = {});

    [[nodiscard]] const std::optional<Date>& from() const { return _from; }
    [[nodiscard]] const std::optional<Date>& to() const { return _to; }

    /// Nobody calls it yet.
    [[nodiscard]] Period expandByDate(std::optional<Date> date) const { return Period({_from, _to, date}); }
    [[nodiscard]] Period expandByPeriod(const Period& other) const
    {
        return Period({_from, _to, other._from, other._to});
    }
    [[nodiscard]] QString toString() const;

private:
    std::optional<Date> _from;
    std::optional<Date> _to;
};

}  // namespace aulivo
