#pragma once

#include "app/ProcessingCauseType.h"
#include "runtime/object/Object.h"

/// How screens cover the client while they are busy. Each cause that is shown must be hidden, whatever the outcome.
namespace aulivo::processing {

void show(ProcessingCauseType cause, Object* sender);
void hide(ProcessingCauseType cause, Object* sender);

}  // namespace aulivo::processing
