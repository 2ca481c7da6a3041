#include "engine/input/Input.h"

namespace engine {

void Input::Read() {}

}  // namespace engine
