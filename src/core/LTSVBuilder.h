#pragma once

#include <QStringList>

#include "runtime/value/Value.h"

namespace aulivo {

/// One line of labelled, tab-separated values, in the order of `add`. Labels hold no ":", values no tabs or line
/// breaks.
class LTSVBuilder {
public:
    void add(const QString& label, const Value& value)
    {
        _pairs.append(label + u':' + (value.isNothing() ? u"null"_s : value.toText()));
    }
    [[nodiscard]] QString buildLine() const { return _pairs.join(u'\t'); }

private:
    QStringList _pairs;
};

}  // namespace aulivo
