/*
 * Gives each button of the action menu its own handler and leads the eight gesture handlers into
 * PlayExpression. A subclass can thus change how gestures are played or sent in one place, by
 * overriding PlayExpression or SendCharacterExpression, and need not touch the single handlers.
 * Init has to run before the snacks are used, as it prepares their list and connects its
 * selection.
 */
#pragma once

#include "game/avatar/Expression.h"
#include "game/data/ActionRecords.h"
#include "game/world/ui/WorldBaseMenuPanel.h"
#include "game/world/ui/menus/WorldQuickInventoryListUI.h"

namespace game {

// The menu of gestures, dances and social activities, which everybody in the room sees. It needs no realm, so minigames can use it too.
class WorldHUDCharacterActionPanel : public WorldBaseMenuPanel {
    EXPOSE(WorldHUDCharacterActionPanel, WorldBaseMenuPanel, playCatchCancelBtn, playCatchBtn, snowAngelBtn, gesturePage, snackPage, snackList,
           OnUIClickActionWave, OnUIClickActionClap, OnUIClickActionCheer, OnUIClickActionShrug, OnUIClickActionMoonwalk, OnUIClickActionRobot,
           OnUIClickActionElectro, OnUIClickActionFloss, OnUIClickActionPlayCatch, OnUIClickCancelPlayCatch, OnUIClickSnowAngel, OnUIClickBtnCamera,
           OnUIClickSnacks)
public:
    Ref<SceneObject> playCatchCancelBtn;  // shown during a game of catch
    Ref<Button> playCatchBtn, snowAngelBtn;
    Ref<SceneObject> gesturePage, snackPage;  // only one of them is shown
    // Init uses the list, and ShowMenu both pages, without a null check, so a layout must supply
    // all three.
    Ref<WorldQuickInventoryListUI> snackList;

    void Init() override;
    void AddEvents() override;
    void Reload() override;
    void ShowMenu(bool p_show) override;
    void OnLateFrame() override;

    virtual void OnUIClickActionWave() { PlayExpression(Expression::WAVE); }
    virtual void OnUIClickActionClap() { PlayExpression(Expression::CLAP); }
    virtual void OnUIClickActionCheer() { PlayExpression(Expression::CHEER); }
    virtual void OnUIClickActionShrug() { PlayExpression(Expression::SHRUG); }
    virtual void OnUIClickActionMoonwalk() { PlayExpression(Expression::MOONWALK); }
    virtual void OnUIClickActionRobot() { PlayExpression(Expression::ROBOT_DANCE); }
    virtual void OnUIClickActionElectro() { PlayExpression(Expression::ELECTRO); }
    virtual void OnUIClickActionFloss() { PlayExpression(Expression::FLOSS); }
    virtual void SendCharacterExpression(Expression p_expression);

    // PlayExpression calls this after the moonwalk has been sent, so a subclass can override it to
    // keep the gesture without the flash dance.
    virtual void InitiateFlashDance() { SocialGameActionDAO::Perform(SocialGameActionDAO::FLASHDANCE); }
    virtual void OnUIClickActionPlayCatch();
    virtual void OnUIClickCancelPlayCatch();
    virtual void OnUIClickSnowAngel();
    void OnUIClickBtnCamera();
    void OnUIClickSnacks() { ShowSnacks(true); }

    // This and the next two methods change only the widgets; joining or leaving an activity goes
    // through SocialGameActionDAO.
    void ShowCatchExitUI(bool p_show) { playCatchCancelBtn->SetActive(p_show); }
    void EnablePlayCatchBtn(bool p_enable) { playCatchBtn->enabled = p_enable; }
    void EnableSnowAngel(bool p_enable) { snowAngelBtn->enabled = p_enable; }

protected:
    virtual void PlayExpression(Expression p_expression);

private:
    void ShowSnacks(bool p_show);
    // The flag of the selection callback is ignored, so any selection that the list reports uses
    // up one snack.
    void TakeSnack(WorldQuickInventoryItemUI& p_snack, bool);

    // The start value of -1 puts the last showing at least a second before the clock's zero.
    double snacksShownAt = -1;  // seconds of real time
};

}  // namespace game
