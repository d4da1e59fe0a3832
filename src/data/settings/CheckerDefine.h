/*
 * Gives the network checker's result one typed getter per key. Each member is bound to the record
 * it sits in and looks its key up when called, so nothing is converted or checked on arrival.
 * createWithObject() empties and refills the same object, so a pointer from getInstance() stays
 * valid and shows the newest result.
 */
#pragma once

#include "data/settings/CurrentDefine.h"

namespace aulivo {

/// The settings of the network checker: one record, emptied and refilled by each result.
class CheckerDefine final : public CurrentDefine<CheckerDefine> {
public:
    using CurrentDefine::CurrentDefine;

    static void createWithObject(const Value& data);

    // The key string must keep the server's spelling; the member's name is free to differ.
    const ListSetting vpcFmsAddressList{*this, "vpcFmsAddressList"};
    const ListSetting defaultAppNames{*this, "defaultAppNames"};
    const TextSetting defaultInstanceName{*this, "defaultInstanceName"};
    const TextSetting jstreamFmsAddress{*this, "jstreamFmsAddress"};
    const TextSetting akamaiFmsAddress{*this, "akamaiFmsAddress"};
    const TextSetting cloudfrontFmsAddress{*this, "cloudfrontFmsAddress"};
    const TextSetting cloudfrontAppName{*this, "cloudfrontAppName"};
    const TextSetting cloudfrontInstanceName{*this, "cloudfrontInstanceName"};
    const TextSetting imageHttpUrl{*this, "imageHttpUrl"};
    const TextSetting imageHttpsUrl{*this, "imageHttpsUrl"};
    const TextSetting downSpeedFileName{*this, "downSpeedFileName"};
    const NumberSetting downSpeedFileByteSize{*this, "downSpeedFileByteSize"};
    const TextSetting downSpeedAppName{*this, "downSpeedAppName"};
    const ListSetting flvPath{*this, "flvPath"};  ///< {bitrate, file}
    const NumberSetting delayStreamingLimitSec{*this, "delayStreamingLimitSec"};
    const NumberSetting startTimeoutStreamingLimitSec{*this, "startTimeoutStreamingLimitSec"};
};

}  // namespace aulivo
