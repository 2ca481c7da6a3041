#pragma once

#include <string>

#include "engine/resources/Templates.h"
#include "game/Engine.h"

namespace game {

// Creates a panel from its template and initialises it.
template <class Panel> Panel& InstantiatePanel(const std::string& p_path, SceneObject& p_parent = SceneObject::Scene()) {
    Panel& panel = *Templates::Instantiate<Panel>(p_path, p_parent);
    panel.Init();
    return panel;
}

}  // namespace game
