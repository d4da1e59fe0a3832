#pragma once

#include <QHash>
#include <optional>

#include "runtime/amf/AmfVersion.h"
#include "runtime/value/Value.h"

namespace aulivo::service {

/// Writes the values of one message as servers do: a list or record that has already been in it is referred to, in the
/// newer form each text, too.
class MessageWriter {
public:
    explicit MessageWriter(AmfVersion version) : _version(version) {}

    [[nodiscard]] QByteArray write(const Value& value);

private:
    /// Of the lists and records so far.
    struct Places {
        QHash<const void*, int> known;
        int next = 0;
        std::optional<int> note(const Value& value);  ///< where it has been before; else it takes the next place
    };

    void writeAmf0(const Value& value);
    void writeAmf3(const Value& value);
    void writeAmf3Text(const QString& text);

    AmfVersion _version;
    QByteArray _bytes;
    Places _amf0Places;
    Places _amf3Places;
    QHash<QString, int> _amf3Texts;
};

}  // namespace aulivo::service
