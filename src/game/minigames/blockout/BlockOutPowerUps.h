#pragma once

#include <string>

#include "engine/render/ParticleSystem.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/Engine.h"
#include "game/minigames/blockout/BlockOutTypes.h"

namespace game::blockout {

class BlockOutPowerUpVO : public Asset {
    EXPOSE(BlockOutPowerUpVO, Asset, powerUpName, type, effectDuration, displayName, description, iconName)
public:
    PowerUp_Name powerUpName = PowerUp_Name::NONE;
    PowerUp_Type type = PowerUp_Type::NONE;
    float effectDuration = 0;  // seconds; the bomb has none
    std::string displayName = "Default", description = "Default text";
    std::string iconName;  // a sprite
};

// The bar that rises with each cleared row.
class BlockOutPowerMeter : public Component {
    EXPOSE(BlockOutPowerMeter, Component, powerMeter, powerMeterGainVFX)
public:
    Ref<Sprite> powerMeter;
    Ref<ParticleSystem> powerMeterGainVFX;
    float powerMeterFill = 0;  // the value that the bar moves to, from 0 to 1
    bool isUpdateMeter = false;

    void SetPowerMeterValue(float p_value, float p_max);
    void PlayPowerGainVFX();

    void OnCreate() override { powerMeter->fill = 0; }
    void OnFrame() override;
};

// The icon of one of a player's two power-ups, which is bright while it can be used.
class BlockOutPowerUpHUDSlot : public Component {
    EXPOSE(BlockOutPowerUpHUDSlot, Component, setIcon, keyLbl_slot, readyColor, unreadyColor)
public:
    Ref<Sprite> setIcon;
    Ref<Label> keyLbl_slot;
    Color readyColor, unreadyColor;

    void SetPowerUpIcon(const Shared<BlockOutPowerUpVO>& p_powerUp);  // null changes nothing
    void UpdateIconState(bool p_isReady) { setIcon->color = p_isReady ? readyColor : unreadyColor; }
    void UpdateIconLabelState(bool p_isReady);
    void HideAllIcons() { setIcon->object().SetActive(false); }
    void HideIconLabel();
    void Show() { object().SetActive(true); }
    void Hide() { object().SetActive(false); }
};

}  // namespace game::blockout
