/*
 * The click reaches the map teleporter as an event, so this panel holds no reference to it; the
 * latest SKYDIVE event decides whether the click is ignored, sound included.
 */
#include "game/world/ui/status/WorldHUDMiniMapPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"

namespace game {

REGISTER(WorldHUDMiniMapPanel)

void WorldHUDMiniMapPanel::AddEvents() { Listen(WorldEventId::SKYDIVE, Call<&WorldHUDMiniMapPanel::EventSkyDive>(this)); }

void WorldHUDMiniMapPanel::OnUIClickMap() {
    if (isDisableMapClick) return;
    EventManager::DispatchEvent(WorldUIEventId::SHOW_MAP_TELEPORTER, PanelState::SHOW);
    Audio::Play("map_ui_selectmap");
}

}  // namespace game
