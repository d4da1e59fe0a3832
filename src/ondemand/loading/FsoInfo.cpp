/*
 * Gathers the entries from the configured names; video, scene and whiteboard have one even if the
 * path is empty.
 */
#include "ondemand/loading/FsoInfo.h"

#include "data/recording/OndemandRecDataConfiguration.h"

namespace aulivo {

std::vector<FsoInfo> FsoInfo::all()
{
    using Configuration = OndemandRecDataConfiguration;
    std::vector<FsoInfo> files = {{VIDEO, makePath(Configuration::videoFsoName())},
                                  {SCENE, makePath(Configuration::sceneFsoName())},
                                  {WB, makePath(Configuration::whiteboardFsoName())}};
    // The order of the names decides the page index, since each page is appended to OndemandData
    // as it comes.
    for (const QString& name : Configuration::pageFsoNames())
        files.push_back({PAGE, makePath(name)});
    for (const QString& name : Configuration::chatFsoNames())
        files.push_back({CHAT, makePath(name)});
    return files;
}

}  // namespace aulivo
