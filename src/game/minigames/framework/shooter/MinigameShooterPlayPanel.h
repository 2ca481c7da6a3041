#pragma once

#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/minigames/framework/shooter/MinigameShooterControls.h"
#include "game/ui/BasePanel.h"

namespace game {

class WeaponInventory;

// The HUD of the battle games and of a realm's shooter mode: crosshairs, ammunition, weapons, the kill notice and the touch controls,
// whose callbacks it relays as its own. A template may lack any of these displays.
class MinigameShooterPlayPanel : public BasePanel, public ShooterCallbacks {
    EXPOSE(MinigameShooterPlayPanel, BasePanel, crossHairNormal, crossHairAim, healthBar, ammo, killNotice, lblScore, lblAmmo, lblKillNotice,
           standaloneControllers, touchControllers, weaponDisplay, weaponButtons)
public:
    static constexpr const char *primaryDisplay = "LaserTag_UI_Panel_WeaponPrimary", *secondaryDisplay = "LaserTag_UI_Panel_WeaponSecondary",
                                *projectileDisplay = "LaserTag_UI_Panel_WeaponGrenade";

    Ref<SceneObject> crossHairNormal, crossHairAim, healthBar, ammo, killNotice;
    Ref<Label> lblScore, lblAmmo, lblKillNotice;
    Ref<SceneObject> standaloneControllers, touchControllers;
    std::vector<Ref<Sprite>> weaponDisplay;  // three; the selected weapon first
    std::vector<Ref<Sprite>> weaponButtons;  // the icons of the fire button and of the two that change weapons, in the same order

    Ref<WeaponInventory> weaponInventory;
    Ref<MinigameShooterControls> shooterControls;

    static MinigameShooterPlayPanel& AddShooterPlayPanel();  // to the current screen

    void AddEvents() override;
    void Show() override;
    virtual void HideAllUI();
    virtual void ShowUI();
    virtual void ShowControllers(bool p_show);
    virtual void ShowCrossHairNormal();
    virtual void ShowCrossHairAim();
    virtual void ShowAmmo(bool p_show) { SetActive(ammo, p_show); }
    virtual void ShowKillNotice(bool p_show) { SetActive(killNotice, p_show); }

    virtual void SetWeaponInventory(const Ref<WeaponInventory>& p_inventory);
    virtual void SetWeaponAmmo(int p_ammo) { SetText(lblAmmo, ToText(p_ammo)); }
    virtual void SetWeaponAmmo(int p_ammo, int p_total) { SetText(lblAmmo, Text(p_ammo, " / ", p_total)); }
    virtual void SetWeapon(int p_index);
    void SetCrouching(bool p_isCrouching) {  // a tap on the action button then stands up
        if (shooterControls) shooterControls->isCrouching = p_isCrouching;
    }
    virtual void SetKillNotice(const std::string& p_killer, const std::string& p_target, bool p_animate);

    void OnCreate() override;
    void OnDestroy() override;

protected:
    static void SetActive(const Ref<SceneObject>& p_display, bool p_show) {
        if (p_display) p_display->SetActive(p_show);
    }
    static void SetText(const Ref<Label>& p_label, const std::string& p_text) {
        if (p_label) p_label->text = p_text;
    }

private:
    void OnEventPressWeapon1() { OnPressFirstWeapon(); }
    void OnEventReleaseWeapon1() { OnReleaseFirstWeapon(); }
    void OnEventClickWeapon1() { OnClickFirstWeapon(); }
    void OnEventClickWeapon2() { OnClickSecondWeapon(); }
    void OnEventClickWeapon3() { OnClickThirdWeapon(); }
    void OnEventClickReload() { OnClickReload(); }
    void OnEventClickAim() { OnClickAim(); }
    void OnEventClickJump() { OnClickJump(); }
    void OnEventClickCrouch() { OnClickCrouch(); }
    void FadeOutKillNotice();
};

}  // namespace game
