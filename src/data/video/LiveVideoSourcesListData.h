#pragma once

#include <vector>

#include "runtime/value/Value.h"

namespace aulivo {

class FMLESetScreenNameResult;
class RemoteUserStatusData;

/// Where the presenter's picture can come from. Of equal sources the last one stays.
class LiveVideoSourcesListData final : public Object {
public:
    struct Source {
        QString uid;  ///< the shown name
        QString pid;  ///< of a host, or the key of an external encoder
        QString sid;
        bool isFmle = false;            ///< it is an encoder
        std::optional<int> fmleLength;  ///< its bitrate variants, where the server told them

        friend bool operator==(const Source&, const Source&) = default;
    };

    static std::shared_ptr<LiveVideoSourcesListData> create(const Value& list);

    // Each takes the place of what had the same pid, or of the encoder. They return whether it is really new, or was
    // really there.
    bool add(const RemoteUserStatusData& user);
    bool remove(const QString& pid);
    bool addFmleSource(const QString& fmleOriginKey);
    bool removeFmleSource();

    void setFmleScreenName(const FMLESetScreenNameResult& result);  ///< only of a success

    std::vector<Source> data;

private:
    void append(const Source& source);
};

}  // namespace aulivo
