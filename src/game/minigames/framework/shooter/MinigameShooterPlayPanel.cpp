/*
 * Brings together a shooter's touch controls, crosshairs, weapon icons and kill notice. OnCreate
 * looks up the controls before it calls Init, since AddEvents connects nothing while they are
 * missing. From then on a button press travels from the controls to this panel's handlers. ShowUI
 * and HideAllUI combine the smaller show methods, and an animated kill notice runs as two tweens,
 * the first of which starts the second.
 */
#include "game/minigames/framework/shooter/MinigameShooterPlayPanel.h"

#include <algorithm>
#include <array>

#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "game/combat/weapons/WeaponInventory.h"
#include "game/core/ScreenBase.h"
#include "game/ui/tweens/LTweens.h"

namespace game {

REGISTER(MinigameShooterPlayPanel)

static constexpr float NOTICE_FADE_SECONDS = 0.5f, NOTICE_HOLD_SECONDS = 2.5f;

// The new panel is placed under the current screen, so ScreenBase::current must be set before this
// is called.
MinigameShooterPlayPanel& MinigameShooterPlayPanel::AddShooterPlayPanel() {
    MinigameShooterPlayPanel& panel = *Templates::Instantiate<MinigameShooterPlayPanel>("UI/HUD/WorldShooterPanel", ScreenBase::current->object());
    constexpr float BEHIND_PANELS = 100;  // z; also behind those that were made earlier
    panel.object().SetLocalPlace({0, 0, BEHIND_PANELS}, {}, Vector3::ONE);
    panel.Init();
    return panel;
}

void MinigameShooterPlayPanel::OnCreate() {
    shooterControls = object().Get<MinigameShooterControls>();
    Init();
}

void MinigameShooterPlayPanel::AddEvents() {
    if (!shooterControls) return;
    shooterControls->OnPressFirstWeapon = Call<&MinigameShooterPlayPanel::OnEventPressWeapon1>(this);
    shooterControls->OnReleaseFirstWeapon = Call<&MinigameShooterPlayPanel::OnEventReleaseWeapon1>(this);
    shooterControls->OnClickFirstWeapon = Call<&MinigameShooterPlayPanel::OnEventClickWeapon1>(this);
    shooterControls->OnClickSecondWeapon = Call<&MinigameShooterPlayPanel::OnEventClickWeapon2>(this);
    shooterControls->OnClickThirdWeapon = Call<&MinigameShooterPlayPanel::OnEventClickWeapon3>(this);
    shooterControls->OnClickReload = Call<&MinigameShooterPlayPanel::OnEventClickReload>(this);
    shooterControls->OnClickAim = Call<&MinigameShooterPlayPanel::OnEventClickAim>(this);
    shooterControls->OnClickJump = Call<&MinigameShooterPlayPanel::OnEventClickJump>(this);
    shooterControls->OnClickCrouch = Call<&MinigameShooterPlayPanel::OnEventClickCrouch>(this);
}

void MinigameShooterPlayPanel::OnDestroy() {
    ClearClickCallbacks();
    BasePanel::OnDestroy();
}

// ---- What is shown

void MinigameShooterPlayPanel::Show() {
    BasePanel::Show();
    // Keeps the text of an earlier kill from being seen when the panel opens.
    if (lblKillNotice) lblKillNotice->alpha = 0;
}

void MinigameShooterPlayPanel::HideAllUI() {
    ShowAmmo(false);
    ShowKillNotice(false);
    ShowControllers(false);
    ShowCrossHairNormal();
}

void MinigameShooterPlayPanel::ShowUI() {
    // Hiding everything first also puts the normal crosshair back, even if the player was aiming.
    HideAllUI();
    ShowAmmo(true);
    ShowKillNotice(true);
    ShowControllers(true);
}

void MinigameShooterPlayPanel::ShowControllers(bool p_show) {
    SetActive(standaloneControllers, p_show);
    SetActive(touchControllers, p_show);
}

void MinigameShooterPlayPanel::ShowCrossHairNormal() {
    SetActive(crossHairNormal, true);
    SetActive(crossHairAim, false);
}

void MinigameShooterPlayPanel::ShowCrossHairAim() {
    // Returns if the aiming crosshair is already active, so that repeated calls do not restart its
    // animation.
    if (!crossHairAim || crossHairAim->isActiveSelf()) return;
    SetActive(crossHairNormal, false);
    crossHairAim->SetActive(true);
    LTweenScale::Play(crossHairAim, {.from = {}, .to = Vector3::ONE, .time = 0.3f});
}

// ---- Weapons and kills

void MinigameShooterPlayPanel::SetWeaponInventory(const Ref<WeaponInventory>& p_inventory) { weaponInventory = p_inventory; }

void MinigameShooterPlayPanel::SetWeapon(int p_index) {
    std::array sprites{primaryDisplay, secondaryDisplay, projectileDisplay};
    // Moves the chosen sprite to the front and keeps the others in order. From primary, secondary,
    // projectile, index 1 makes secondary, primary, projectile, and index 2 makes projectile,
    // primary, secondary. Any other index leaves the order as it is. The array is built anew on
    // each call, so earlier choices do not add up.
    if (p_index == 1 || p_index == 2) std::rotate(sprites.begin(), sprites.begin() + p_index, sprites.begin() + p_index + 1);
    // Both sets of icons get the same order, with the chosen weapon in slot 0. A set may have
    // fewer than three icons, but with more than three at() would throw.
    for (const auto& icons : {weaponDisplay, weaponButtons})
        for (std::size_t slot = 0; slot < icons.size(); ++slot) icons[slot]->spriteName = sprites.at(slot);
}

void MinigameShooterPlayPanel::SetKillNotice(const std::string& p_killer, const std::string& p_target, bool p_animate) {
    if (!lblKillNotice) return;
    // The codes in brackets colour both names red and end the colour after each. Marks are taken
    // out of the names so that they do not disturb this.
    lblKillNotice->text = Text("[FF0000]", WithoutMarks(p_killer), "[-] ELIMINATED [FF0000]", WithoutMarks(p_target), "[-]");
    // An earlier notice may still be fading or waiting to fade. Its tween has to stop before the
    // alpha is set, or it would go on to change the new notice.
    LTweenBase::Stop<LTweenAlphaUIWidget>(lblKillNotice->object(), false, true);
    // Without animation the notice appears at once and stays, since only the finished fade-in
    // starts the fade-out.
    lblKillNotice->alpha = p_animate ? 0 : 1;
    if (p_animate)
        LTweenAlphaUIWidget::Play(
            lblKillNotice, {.from = 0, .to = 1, .time = NOTICE_FADE_SECONDS, .onComplete = Call<&MinigameShooterPlayPanel::FadeOutKillNotice>(this)});
}

// Runs when the fade-in is complete. With 0.5 seconds to appear, 2.5 to stay and 0.5 to vanish, a
// notice lasts 3.5 seconds.
void MinigameShooterPlayPanel::FadeOutKillNotice() {
    LTweenAlphaUIWidget::Play(lblKillNotice, {.from = 1, .to = 0, .time = NOTICE_FADE_SECONDS, .delay = NOTICE_HOLD_SECONDS});
}

}  // namespace game
