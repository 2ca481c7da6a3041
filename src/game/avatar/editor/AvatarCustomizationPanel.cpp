/*
 * Runs the avatar editor on a working copy of the avatar, shows each change on a model and hands
 * the result to the player data and the server. OnStart loads the player's avatar or makes a new
 * one, and connects the panels once there is a model. The panels report choices through callbacks,
 * which change avatarData, set isAvatarChanged and then update the model in place or load it anew.
 * Save does nothing without that flag. The panels share avatarData and the model, so LoadAvatar
 * passes both on whenever they are replaced.
 */
#include "game/avatar/editor/AvatarCustomizationPanel.h"

#include <algorithm>
#include <map>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "game/avatar/Dressing.h"
#include "game/combat/weapons/WeaponVO.h"
#include "game/core/DbLog.h"
#include "game/core/SceneLoader.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/progression/guide/NarrativeManager.h"

namespace game {

REGISTER(AvatarCustomizationPanel)

static constexpr const char* MUSIC = "dari_avatarmanage_music";

// ---- Opening and closing

// Puts the stage on its own layer, so that only the editor's camera renders it.
void AvatarCustomizationPanel::OnCreate() { stage->SetLayer(FindLayer("Preview"), SceneObject::Below::ALL); }

Ref<AvatarCustomizationPanel> AvatarCustomizationPanel::GeneratePanel(const std::string& p_path) {
    const Ref<AvatarCustomizationPanel> panel = Templates::Instantiate<AvatarCustomizationPanel>(p_path);
    // The result may be null, so callers have to test it before use.
    if (panel) panel->Init();
    return panel;
}

void AvatarCustomizationPanel::SetLook(bool p_isAvatarAlreadyCreated) {
    // Tells OnStart that the look has been chosen already, or it would replace it by one derived
    // from the player data.
    hasLook = true;
    // A static flag, so it applies to all item lists at once; their MayColor reads it.
    AvatarCustomizationInventoryPanel::isInitialCustomization = !p_isAvatarAlreadyCreated;
    mainPanel->SetHeaderText(p_isAvatarAlreadyCreated ? "KIT OUT YOUR AVATAR!" : "CREATE YOUR CHARACTER");
    if (!p_isAvatarAlreadyCreated) mainPanel->DisableAccesoryType(AccessoriesType::WEAPON);
    EnableBackgroundEffects(!p_isAvatarAlreadyCreated);
    SetBackgroundTexture(p_isAvatarAlreadyCreated ? 1 : 0);
}

void AvatarCustomizationPanel::SetBackgroundTexture(std::size_t p_index) {
    // An index without a background leaves the present one visible.
    if (p_index >= backgrounds.size()) return;
    for (std::size_t i = 0; i < backgrounds.size(); ++i) backgrounds[i]->SetActive(i == p_index);
}

void AvatarCustomizationPanel::EnableBackgroundEffects(bool p_enable) {
    if (backgroundVFX) backgroundVFX->SetActive(p_enable);
}

void AvatarCustomizationPanel::Show(bool p_showBackButton) {
    BasePanel::Show();
    stage->SetActive(true);
    hasBackButton = p_showBackButton;
    // If the editor is shown again while its own music plays, the earlier track stays remembered.
    // Otherwise RestoreMusic would go back to the editor's music.
    if (Audio::currentMusic() != MUSIC) previousBGM = Audio::currentMusic();
    Audio::PlayMusic(MUSIC);
    ShowMainPanel();
}

// In a realm, what closes the editor may also be another panel, a defeat or the window's cross.
void AvatarCustomizationPanel::AddEvents() { Listen(SceneLoader::EVENT_LOAD_SCREEN, Call<&AvatarCustomizationPanel::KeepChanges>(this)); }

void AvatarCustomizationPanel::Hide() {
    // Stands before the rest, so the changes are stored whichever way the editor is hidden. After
    // OnUIClickClose or a save the flag is clear and nothing happens.
    KeepChanges();
    RestoreMusic();
    stage->SetActive(false);
    BasePanel::Hide();
}

void AvatarCustomizationPanel::RestoreMusic() {
    // If other music has started meanwhile, it is left alone. This also makes a second call
    // harmless, such as that of Hide after StartEventPlay.
    if (Audio::currentMusic() != MUSIC) return;
    if (previousBGM.empty()) Audio::StopMusic();
    else Audio::PlayMusic(previousBGM);
}

void AvatarCustomizationPanel::OnUIClickClose() {
    // Cleared before closing, so that a call of KeepChanges on the way out finds nothing to save
    // and the changes are dropped.
    isAvatarChanged = false;
    Close(false);
    EventClickBack();
}

// Saves the avatar, which then jumps for joy before the editor closes. The menu is hidden, since later changes would not be saved.
void AvatarCustomizationPanel::OnUIClickPlay() {
    if (!characterModel) return;
    // A second press during the cheer would schedule StartEventPlay twice.
    playButton->Get<Button>()->enabled = false;
    backButton->SetActive(false);
    mainPanel->Hide();
    Audio::Play("dari_avatarmanage_ready");
    Save();
    characterModel->SetCustomizationExpression(CustomizationExpression::CHEER_JUMP);
    CallLater(2, Call<&AvatarCustomizationPanel::StartEventPlay>(this));
}

void AvatarCustomizationPanel::Save() {
    // Reads and clears the flag in one step. Play, Hide and the load screen may all lead here, but
    // one set of changes is sent once.
    if (!std::exchange(isAvatarChanged, false)) return;
    // A copy of its own, so that taking the weapons out does not take them from the avatar on the
    // stage, and later changes there do not reach the player data.
    const auto saved = std::make_shared<AvatarData>(*avatarData);
    const auto isWeapon = [](const Shared<AccessoriesVO>& p_item) { return p_item.As<WeaponVO>() != nullptr; };
    if (saved->items) std::erase_if(*saved->items, isWeapon);  // it is only held to be looked at
    // Must precede the message, which is given no avatar as an argument.
    PlayerManager::playerData()->SetAvatarData(saved);
    SFSManager::handlerUser().SendExtPlayerUpdateAvatar();
}

// A new player's character exists only once they have pressed play.
void AvatarCustomizationPanel::KeepChanges() {
    // If the player is not logged in, Save is not called and the flag stays set, so a later call
    // can still store the changes.
    if (!isNewAvatar && SFSManager::isLoggedIn()) Save();
}

void AvatarCustomizationPanel::StartEventPlay() {
    RestoreMusic();
    EventClickPlay();
}

// ---- Panels and cameras

void AvatarCustomizationPanel::SetupPanels() {
    mainPanel->EventSelectCategory = Call<&AvatarCustomizationPanel::EventSelectCategory>(this);
    for (auto& panel : LiveList(panels)) {
        panel.EventClose = Call<&AvatarCustomizationPanel::ShowMainPanel>(this);
        panel.EventSelectInventory = Call<&AvatarCustomizationPanel::EventSelectInventory>(this);
        panel.EventSelectColor = Call<&AvatarCustomizationPanel::EventSelectColor>(this);
        panel.EventSelectRGBColor = Call<&AvatarCustomizationPanel::EventSelectRGBColor>(this);
        panel.EventSelectBlendshape = Call<&AvatarCustomizationPanel::EventSelectBlendShape>(this);
        panel.EventTurnAvatar = Call<&AvatarCustomizationPanel::TurnAvatarTo>(this);
    }
    bodyPanel->EventSelectBodyType = Call<&AvatarCustomizationPanel::EventSelectBodyType>(this);
    // Adds a handler where the lines above assign one, so this method is meant to run once, from
    // OnStart.
    characterPreview->EventDrag.Add(Call<&AvatarCustomizationPanel::DragAvatar>(this));
    customizationVFX.HideVFX();
}

void AvatarCustomizationPanel::HideAllPanels() {
    playButton->SetActive(false);
    backButton->SetActive(false);  // players would take it for the way back to the menu, but it discards all changes
    mainPanel->Hide();
    for (auto& panel : LiveList(panels)) panel.Hide();
    // Drops the turn left by a drag or a tab, so the next view starts from the same angle.
    TurnAvatarTo(0);
}

void AvatarCustomizationPanel::ShowMainPanel() {
    HideAllPanels();
    mainPanel->Show();
    playButton->SetActive(true);
    // HideAllPanels has switched the button off; hasBackButton keeps what the caller of Show asked
    // for.
    backButton->SetActive(hasBackButton);
    customizationVFX.HideVFX();
    ShowView(initialCamera);
    if (characterModel) Dress();  // puts the hat back on that ShowNewHair has removed
    NarrativeManager::Instance().CheckAndShowAvatarCreatorIntroMain();
}

void AvatarCustomizationPanel::EventSelectCategory(AccessoriesType p_type) {
    const auto panel = std::ranges::find_if(panels, [p_type](const auto& p_panel) { return p_panel->type == p_type; });
    // An area without a panel leaves the menu as it is.
    if (panel == panels.end() || !characterModel) return;
    // Has to come before the panel's Show, as it would hide the panel again and undo a turn that
    // the panel asks for.
    HideAllPanels();
    (*panel)->Show();
    ShowView((*panel)->view);
    characterModel->SetCustomizationExpression(CustomizationExpression::IDLE);
    if (p_type == AccessoriesType::HEAD) NarrativeManager::Instance().CheckAndShowAvatarCreatorIntroHead();
    if (p_type == AccessoriesType::PACK) NarrativeManager::Instance().CheckAndShowAvatarCreatorIntroPack();
}

// Compares every camera with the wanted one, so the former camera need not be known to be switched
// off.
void AvatarCustomizationPanel::ShowView(const Ref<VirtualCamera>& p_view) {
    initialCamera->object().SetActive(initialCamera == p_view);
    for (auto& panel : LiveList(panels)) panel.view->object().SetActive(panel.view == p_view);
}

void AvatarCustomizationPanel::DragAvatar(const Vector2& p_delta) {
    constexpr float DEGREES_PER_UNIT = 0.5f;
    // Changes just the target angle, and OnFrame does the turning. A drag of 100 units along x
    // lowers it by 50 degrees.
    turn -= p_delta.x * DEGREES_PER_UNIT;
}

void AvatarCustomizationPanel::OnFrame() {
    // While pressed, the avatar follows the drag closely; otherwise it glides more slowly to its
    // angle.
    const float seconds = characterPreview->isPressed() ? 0.1f : 0.7f;
    // A turn of 0 stands for 180 degrees on the container, and a turn of -50 for 130.
    const Quaternion wanted = Quaternion::About(Vector3::UP, 180 + turn);
    // Covers a part of the remaining angle that depends on the frame time, so the motion slows
    // down toward the target.
    avatarContainer->SetLocalRotation(Slerp(avatarContainer->localRotation(), wanted, DampingPart(seconds, Clock::delta())));
}

// ---- The avatar

void AvatarCustomizationPanel::OnStart() {
    const bool hasAvatar = PlayerManager::playerData()->hasAvatar();
    isNewAvatar = !hasAvatar;
    if (!hasLook) SetLook(hasAvatar);
    // Needed before SelectFaction, which puts this hair on the new avatar.
    defaultHair = ItemManager::GetItem<AccessoriesVO>("Male_Hair_1");
    if (hasAvatar) {
        avatarData = std::make_shared<AvatarData>(*PlayerManager::playerData()->avatarData);  // a copy, which may be discarded
        // Remembered so that RemoveItem can bring this hair back when a full set comes off.
        lastEquippedHair = avatarData->GetAddedPart(ModelPartType::HAIR).As<HairVO>();
        LoadAvatar();
    } else {
        SelectFaction(CharacterFaction::HUMAN);
    }
    // LoadAvatar leaves no model if it fails. The panels then stay unconnected and play is
    // disabled, because the handlers use the model without testing it.
    if (!characterModel) {
        playButton->Get<Button>()->enabled = false;
        return DbLog::LogError("The avatar editor has no character to show");
    }
    SetupPanels();
    characterModel->SetCustomizationExpression(CustomizationExpression::WAVE);
}

void AvatarCustomizationPanel::SelectFaction(CharacterFaction p_faction) {
    using enum CharacterFaction;
    static const std::map<CharacterFaction, std::string> CHARACTERS{
        {HUMAN, "CharacterHuman"}, {ALIEN, "CharacterAlien"}, {CYBORG, "CharacterCyborg"}, {HYBRID, "CharacterHybrid"}};
    const Shared<CharacterVO> character = ItemManager::GetItem<CharacterVO>(CHARACTERS.at(p_faction));
    // Without the character's data, the present avatar stays as it was.
    if (!character) return;
    isAvatarChanged = true;
    // Starts from an empty avatar, so choices made for another faction are lost.
    avatarData = std::make_shared<AvatarData>();
    avatarData->character = character;
    AvatarCustomData& look = avatarData->customization;
    look.bodyType = BodyType::MALE;
    look.skin = character->skin;
    look.hairColor = character->hairColor;
    look.eyesColor = character->eyesColor;
    look.lipColor = character->lipColor;
    // AddItem needs a list for the items it displaces. It is not used further, since the model is
    // loaded after the clothes are chosen.
    AvatarData::Items removed;
    for (const std::string& id : starterClothes) avatarData->AddItem(ItemManager::GetItem<AccessoriesVO>(id), removed);
    LoadAvatar();
    // Follows LoadAvatar, because SelectItem works on the model as well as on the data.
    if (characterModel) SelectItem(defaultHair);
}

void AvatarCustomizationPanel::LoadAvatar() {
    if (characterModel) characterModel->CallDestroy();
    characterModel = ModelBaseController::LoadAvatar<ModelCharacterController>(avatarData);
    if (!characterModel) return;
    characterModel->object().SetParent(avatarContainer, false);
    // OnCreate set the layers before this model existed, so it has to take over the container's
    // layer to be seen by the editor's camera.
    characterModel->SwitchLayer(avatarContainer->layer);
    // The panels hold references of their own, which would still point to the former avatar and
    // model.
    for (auto& panel : LiveList(panels)) panel.SetCharacterData(avatarData, characterModel);
}

// Puts all items on again, in the same order as other clients do, since hair, hats and hoods affect each other.
void AvatarCustomizationPanel::Dress(const AvatarData::Items& p_removed) {
    // Tells whether the body itself shows at a part, because the model has a default part there
    // and no item covers it.
    const auto isBare = [this](ModelPartType p_part) {
        return characterModel->modelRender.GetDefaultPart(p_part) && !avatarData->GetAddedPart(p_part);
    };
    for (const auto& item : p_removed)  // coloring an item also colors the body below it, which must not become visible
        if (std::ranges::any_of(item->partTypes, isBare)) return LoadAvatar();
    const AvatarData::Items worn = avatarData->items.value_or(AvatarData::Items());
    // These items are gone from avatarData, so the list of worn items below no longer contains
    // them.
    characterModel->RemoveParts(p_removed);
    characterModel->RemoveParts(worn);
    characterModel->AddParts(worn);
    // Comes after AddParts, so that the customization also reaches the parts that were just put
    // on.
    characterModel->UpdateAvatarCustomData(characterModel->avatarCustomData);
}

// ---- Worn items

void AvatarCustomizationPanel::EventSelectInventory(AvatarCustomizationInventoryUI& p_item, bool p_select) {
    if (const auto item = p_item.itemData.As<AccessoriesVO>()) {
        // SelectItem and RemoveItem choose their own effects, hence the return before the one for
        // the head.
        if (p_select) SelectItem(item);
        else RemoveItem(item);
        return;
    }
    // Skins ignore p_select, so touching the chosen one sets it again. An entry with no item at
    // all, such as a nose shape, just shows the effect below.
    if (const auto skin = p_item.itemData.As<AvatarSkinVO>()) {
        if (skin->partType == AccessoriesType::HEAD_WARPAINT) ChangeFacePaint(skin);
        else ChangeSkinColor(skin);
    }
    customizationVFX.ShowVFX(AccessoriesType::HEAD);
}

void AvatarCustomizationPanel::SelectItem(const Shared<AccessoriesVO>& p_item) {
    AvatarData::Items removed;
    // If the avatar does not accept the item, neither the flag nor the model changes.
    if (!avatarData->AddItem(p_item, removed)) return;
    isAvatarChanged = true;
    // Items that do not go with the new one come off through RemoveItem, which may in turn put
    // hair back on.
    for (const auto& misfit : FindMisfits(*avatarData, *p_item)) RemoveItem(misfit);
    if (p_item->accessoriesType == AccessoriesType::HEAD_HAIRSTYLE) ShowNewHair(p_item, removed);
    else Dress(removed);
    customizationVFX.ShowVFX(p_item->accessoriesType);
}

// Puts on a hairstyle, and hides the hat to show it. The hair moves to the front of the items, or it would stick through the hat afterwards.
void AvatarCustomizationPanel::ShowNewHair(const Shared<AccessoriesVO>& p_hair, const AvatarData::Items& p_removed) {
    lastEquippedHair = p_hair;
    // Items in the order hat, shirt, hair become hair, hat, shirt; the others keep their order.
    std::ranges::stable_partition(*avatarData->items, [&](const auto& p_item) { return p_item == p_hair; });
    Dress(p_removed);
    // Removes the hat from the model alone. It stays in avatarData, so it is still saved, and the
    // Dress call in ShowMainPanel shows it again.
    characterModel->RemovePart(ModelPartType::HEAD_ACCESSORY);
    characterModel->AddPart(p_hair);
}

// Takes the pointer by value, so the item stays alive after the avatar's list has let go of it.
bool AvatarCustomizationPanel::RemoveItem(Shared<AccessoriesVO> p_item) {
    using enum AccessoriesType;
    if (!avatarData->RemoveItem(p_item)) return false;
    isAvatarChanged = true;
    // Passes the item on, since Dress can no longer find it in avatarData and must check whether
    // the body is bare now.
    Dress({p_item});
    // Taking off a hairstyle leads to the default one, so the avatar does not stay bald. After a
    // full set, or an item that altered the hair, the last chosen hair returns, or the default if
    // there was none.
    if (p_item->accessoriesType == HEAD_HAIRSTYLE) SelectItem(defaultHair);
    else if (p_item->accessoriesType == FULL_SET || p_item->isUseTargetPartAlt) SelectItem(lastEquippedHair ? lastEquippedHair : defaultHair);
    if (p_item->isUseTargetPartAlt) customizationVFX.ShowVFX(HEAD_HAIRSTYLE);  // the hair has its full form again
    return true;
}

// ---- Appearance

AvatarCustomData& AvatarCustomizationPanel::ChangeLook() {
    // Callers write through the returned reference, so the flag is set in advance. Code that just
    // reads the look should use avatarData instead, or an unchanged avatar would be saved.
    isAvatarChanged = true;
    return avatarData->customization;
}

void AvatarCustomizationPanel::ChangeSkinColor(const Shared<AvatarSkinVO>& p_skin) {
    ChangeLook().skin = p_skin;
    characterModel->UpdateSkin(p_skin);
}

void AvatarCustomizationPanel::ChangeFacePaint(const Shared<AvatarSkinVO>& p_facePaint) {
    // Set by hand, because the paint is stored through SetFacePaint and not through ChangeLook.
    isAvatarChanged = true;
    avatarData->SetFacePaint(p_facePaint);
    characterModel->UpdateFacePaint(p_facePaint);
}

void AvatarCustomizationPanel::EventSelectColor(ModelPartType p_part, const Color& p_color) {
    switch (p_part) {
        // Mouth and lips share one color, which is stored under LIP.
        case ModelPartType::MOUTH:
        case ModelPartType::LIP: return ChangeLipColor(p_color);
        case ModelPartType::FACE_PAINT: return ChangeFacePaintRedColor(p_color);
        case ModelPartType::EYES: return ChangeEyesColor(p_color);
        default: return ChangePartColor(p_part, p_color);
    }
}

void AvatarCustomizationPanel::ChangeLipColor(const Color& p_color) {
    ChangeLook().SetPartColor(ModelPartType::LIP, p_color);
    // The lip color goes to the blue channel, that of the eyes to the green one and that of other
    // parts to the red one, so each needs its own update method.
    characterModel->UpdateLipBlueColor(p_color);
}

void AvatarCustomizationPanel::ChangeFacePaintColor(void (ModelPartCustomColor::*p_set)(const Color&), const Color& p_color) {
    // The setter is passed in, so the three channels share one path. It changes a single channel
    // of the stored colors, and the model then gets the whole set.
    ModelPartCustomColor& paint = ChangeLook().facePaintColor;
    (paint.*p_set)(p_color);
    characterModel->UpdateFacePaintColors(paint);
}
void AvatarCustomizationPanel::ChangeFacePaintRedColor(const Color& p_color) { ChangeFacePaintColor(&ModelPartCustomColor::SetRedColor, p_color); }
void AvatarCustomizationPanel::ChangeFacePaintGreenColor(const Color& p_color) {
    ChangeFacePaintColor(&ModelPartCustomColor::SetGreenColor, p_color);
}
void AvatarCustomizationPanel::ChangeFacePaintBlueColor(const Color& p_color) { ChangeFacePaintColor(&ModelPartCustomColor::SetBlueColor, p_color); }

void AvatarCustomizationPanel::ChangeEyesColor(const Color& p_color) {
    ChangeLook().SetPartColor(ModelPartType::EYES, p_color);
    characterModel->UpdateEyeGreenColor(p_color);
}

void AvatarCustomizationPanel::ChangePartColor(ModelPartType p_part, const Color& p_color) {
    ChangeLook().SetPartColor(p_part, p_color);
    characterModel->UpdatePartRedColor(p_part, p_color);
}

void AvatarCustomizationPanel::ChangePartColor(ModelPartType p_part, const Color& p_red, const Color& p_green, const Color& p_blue) {
    ChangeLook().SetPartColor(p_part, p_red, p_green, p_blue);
    characterModel->UpdatePartRGBColors(p_part, p_red, p_green, p_blue);
}

void AvatarCustomizationPanel::EventSelectBlendShape(ModelPartType p_part, const BlendShapeGroupValue& p_form) {
    // Merged and not assigned, so that a new nose keeps the eyes and the chin. The model receives
    // just the weights of the new form.
    ChangeLook().headBlendshape.Merge(p_form);
    characterModel->UpdatePartBlendshapes(p_part, p_form);
}

void AvatarCustomizationPanel::EventSelectBodyType(BodyType p_body) {
    // Choosing the present body again would load the model for nothing and mark the avatar as
    // changed.
    if (avatarData->customization.bodyType == p_body) return;
    ChangeLook().bodyType = p_body;
    LoadAvatar();
    // LoadAvatar has replaced the model, so the expression is set on the new one.
    characterModel->SetCustomizationExpression(CustomizationExpression::IDLE);
}

}  // namespace game
