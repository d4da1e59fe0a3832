#pragma once

#include "runtime/value/Value.h"

/// Turn the files of a recording into what OndemandData holds. Each takes a file's content; what a file leaves out is
/// empty. The video file comes first: it says which scenes are left out.
namespace aulivo::OndemandDataUtil {

void addVideo(const Value& data);
void addScenes(const Value& data);
void addDefaultScenes();  ///< for a recording that has no titles
void addWhiteboard(const Value& data);
void addPage(const Value& data);  ///< nothing: an empty one, so that the others keep their places
void addChat(const Value& data);

}  // namespace aulivo::OndemandDataUtil
