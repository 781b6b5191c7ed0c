// What the player sees of a helper id: the topmost visible object that has it, or null. Others of that id may
// wait off the stage, or in a closed screen.
#pragma once

#include "platform/display/DisplayObject.h"

namespace platform {

Ref<DisplayObject> FindOnStage(const std::string& helperId);

}  // namespace platform
