#include "data/video/MoviePlayData.h"

#include "data/wire.h"

namespace aulivo {

std::shared_ptr<MoviePlayData> MoviePlayData::createDataByLiveArray(const Value& array)
{
    auto data = make<MoviePlayData>();
    const int size = static_cast<int>(array.items().size());
    if (size > 0)
        data->streamName = wire::text(array[0]);
    if (size > 1)
        data->status = array[1].toInt32();
    if (size > 2)
        data->offset = array[2].toNumber();
    // Servers send three to six items; only lists of four and six end in the flag.
    if (size == 4 || size == 6)
        data->withPresenterVideo = array[size - 1].truth();
    return data;
}

}  // namespace aulivo
