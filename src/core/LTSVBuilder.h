#pragma once

#include <QStringList>

namespace aulivo {

/// One line of labelled, tab-separated values, in the order of `add`. Labels hold no ":", values no tabs or line
/// breaks.
class LTSVBuilder {
public:
    void add(const QString& label, const QString& value) { _pairs.append(label + u':' + value); }
    [[nodiscard]] QString buildLine() const { return _pairs.join(u'\t'); }

private:
    QStringList _pairs;
};

}  // namespace aulivo
