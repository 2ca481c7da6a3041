#include "engine/ui/FitContent.h"

#include "engine/object/Register.h"
#include "engine/ui/Widget.h"

namespace engine {

REGISTER(FitContent)

void FitContent::Arrange() {
    if (object().children().empty()) return;
    const Rectangle content = BoundsOf(*object().children().front());
    object().Get<Widget>()->size = Vector2{content.width(), content.height()} + padding * 2;
    if (const auto edges = object().Get<Edges>()) edges->Place();  // the size may change in the middle of a layout, which notifies nobody
}

}  // namespace engine
