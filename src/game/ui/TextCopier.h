#pragma once

#include "engine/ui/Label.h"
#include "game/Engine.h"

namespace game {

// Keeps the text of its object's label the same as that of another one: for shadows and the like.
class TextCopier : public Component {
    EXPOSE(TextCopier, Component, labelToCopy)
public:
    Ref<Label> labelToCopy;

    void OnLateFrame() override;
};

}  // namespace game
