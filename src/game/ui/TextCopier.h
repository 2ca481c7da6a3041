#pragma once

#include "engine/ui/Label.h"
#include "game/Engine.h"

namespace game {

// Copies the text of another label to the label on its object, for shadows and the like.
class TextCopier : public Component {
    EXPOSE(TextCopier, Component, labelToCopy)
public:
    Ref<Label> labelToCopy;

    void OnLateFrame() override;
};

}  // namespace game
