#include "runtime/amf/AmfReader.h"

#include "runtime/amf/Amf0Reader.h"
#include "runtime/amf/Amf3Reader.h"

namespace aulivo {

Value AmfReader::read()
{
    return _version == AmfVersion::Amf0 ? Amf0Reader(_bytes).read() : Amf3Reader(_bytes).read();
}

std::vector<Value> AmfReader::readAll()
{
    std::vector<Value> values;
    while (!atEnd())
        values.push_back(read());
    return values;
}

}  // namespace aulivo
