/*
 * Sends each read to the reader of the message's form; both readers take from the same _bytes, so
 * position and counts are shared.
 */
#include "runtime/amf/AmfReader.h"

namespace aulivo {

Value AmfReader::read()
{
    return _version == AmfVersion::Amf0 ? _amf0.read() : _amf3.read();
}

std::vector<Value> AmfReader::readAll()
{
    std::vector<Value> values;
    while (!atEnd())
        values.push_back(read());
    return values;
}

}  // namespace aulivo
