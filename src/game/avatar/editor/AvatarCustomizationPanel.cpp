#include "game/avatar/editor/AvatarCustomizationPanel.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/Living.h"
#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"

namespace game {

REGISTER(AvatarCustomizationMainPanel)
REGISTER(AvatarCustomizationVFX)
REGISTER(AvatarCustomizationPanel)

void AvatarCustomizationMainPanel::OnUIClickCategory(AccessoriesType p_type) {
    Audio::Play("dari_avatarmanage_mainselect");
    Hide();
    EventSelectCategory(p_type);
}

// ---- Coming and going

// Only its own camera sees the stage.
void AvatarCustomizationPanel::OnCreate() { stage->SetLayer(FindLayer("Preview"), SceneObject::Below::ALL); }

Ref<AvatarCustomizationPanel> AvatarCustomizationPanel::GeneratePanel(const std::string& p_path) {
    const Ref<AvatarCustomizationPanel> panel = Templates::Instantiate<AvatarCustomizationPanel>(p_path);
    if (panel) panel->Init();
    return panel;
}

void AvatarCustomizationPanel::SetLook(bool p_isAvatarAlreadyCreated) {
    AvatarCustomizationInventoryPanel::isInitialCustomization = !p_isAvatarAlreadyCreated;
    mainPanel->headerLbl->text = p_isAvatarAlreadyCreated ? "KIT OUT YOUR AVATAR!" : "CREATE YOUR CHARACTER";
    mainPanel->btnWeapon->SetActive(p_isAvatarAlreadyCreated);
    EnableBackgroundEffects(!p_isAvatarAlreadyCreated);
    for (std::size_t i = 0; i < backgrounds.size(); ++i) backgrounds[i]->SetActive(i == (p_isAvatarAlreadyCreated ? 1u : 0u));
}

void AvatarCustomizationPanel::EnableBackgroundEffects(bool p_enable) {
    if (backgroundVFX) backgroundVFX->SetActive(p_enable);
}

void AvatarCustomizationPanel::Show(bool p_showBackButton) {
    BasePanel::Show();
    stage->SetActive(true);
    backButton->SetActive(p_showBackButton);
    previousBGM = Audio::currentMusic();
    Audio::PlayMusic("dari_avatarmanage_music");
    ShowMainPanel();
}

void AvatarCustomizationPanel::Hide() {
    RestoreMusic();
    stage->SetActive(false);
    BasePanel::Hide();
}

void AvatarCustomizationPanel::RestoreMusic() {
    if (Audio::currentMusic() != "dari_avatarmanage_music") return;
    if (previousBGM.empty()) Audio::StopMusic();
    else Audio::PlayMusic(previousBGM);
}

void AvatarCustomizationPanel::OnUIClickClose() {
    Close(false);
    EventClickBack();
}

// The avatar jumps for joy first.
void AvatarCustomizationPanel::OnUIClickPlay() {
    playButton->Get<Button>()->enabled = false;
    Audio::Play("dari_avatarmanage_ready");
    if (isAvatarChanged) {
        PlayerManager::playerData()->SetAvatarData(std::make_shared<AvatarData>(*avatarData));  // later touches change it no more
        SFSManager::handlerUser().SendExtPlayerUpdateAvatar();
    }
    characterModel->SetCustomizationExpression(CustomizationExpression::CHEER_JUMP);
    CallLater(2, Call<&AvatarCustomizationPanel::StartEventPlay>(this));
}

void AvatarCustomizationPanel::StartEventPlay() {
    RestoreMusic();
    EventClickPlay();
}

// ---- What is seen

void AvatarCustomizationPanel::SetupPanels() {
    mainPanel->EventSelectCategory = Call<&AvatarCustomizationPanel::EventSelectCategory>(this);
    for (auto& panel : Living(panels)) {
        panel.EventClose = Call<&AvatarCustomizationPanel::ShowMainPanel>(this);
        panel.EventSelectInventory = Call<&AvatarCustomizationPanel::EventSelectInventory>(this);
        panel.EventSelectColor = Call<&AvatarCustomizationPanel::ChangeColor>(this);
        panel.EventSelectBlendshape = Call<&AvatarCustomizationPanel::ChangeBlendShapes>(this);
        if (auto* body = dynamic_cast<AvatarCustomizationBodyPanel*>(&panel))
            body->EventSelectBodyType = Call<&AvatarCustomizationPanel::ChangeBodyType>(this);
    }
}

void AvatarCustomizationPanel::ShowMainPanel() {
    for (auto& panel : Living(panels)) panel.Hide();
    mainPanel->Show();
    playButton->SetActive(true);
    ShowView(initialCamera);
}

void AvatarCustomizationPanel::EventSelectCategory(AccessoriesType p_type) {
    mainPanel->Hide();
    playButton->SetActive(false);
    for (auto& panel : Living(panels)) {
        if (panel.type != p_type) {
            panel.Hide();
            continue;
        }
        panel.Show();
        ShowView(panel.view);
    }
    if (characterModel) characterModel->SetCustomizationExpression(CustomizationExpression::IDLE);
}

void AvatarCustomizationPanel::ShowView(const Ref<VirtualCamera>& p_view) {
    initialCamera->object().SetActive(initialCamera == p_view);
    for (auto& panel : Living(panels)) panel.view->object().SetActive(panel.view == p_view);
}

Ref<AvatarCustomizationWeaponPanel> AvatarCustomizationPanel::GetWeaponPanel() const {
    for (const auto& panel : panels)
        if (const auto found = panel.As<AvatarCustomizationWeaponPanel>()) return found;
    return nullptr;
}

void AvatarCustomizationPanel::TurnAvatar(const Vector2& p_way) {
    constexpr float DEGREES_PER_UNIT = 0.4f;
    avatarContainer->SetLocalRotation(Quaternion::About(Vector3::UP, -p_way.x * DEGREES_PER_UNIT) * avatarContainer->localRotation());
}

void AvatarCustomizationVFX::ShowVFX(AccessoriesType p_type) {
    const Ref<ParticleSystem> effect = Find(p_type);
    if (!effect) return;
    effect->object().SetActive(true);
    effect->Play();
}

Ref<ParticleSystem> AvatarCustomizationVFX::Find(AccessoriesType p_type) const {
    using enum AccessoriesType;
    switch (p_type) {
        case HEAD_WARPAINT:
        case TOP_ELBOWPAD: return nullptr;
        case ACCESSORY_EYEWEAR:
        case ACCESSORY_MASK: return headVFX;
        case FULL_SET:
        case HEAD_SKINTONE:
        case TOP_COSTUME: return bodyVFX;
        default: break;
    }
    switch (static_cast<int>(p_type) / 100 * 100) {
        case static_cast<int>(HEAD):
        case static_cast<int>(HEADGEAR): return headVFX;
        case static_cast<int>(BODY): return bodyVFX;
        case static_cast<int>(TOP):
        case static_cast<int>(ACCESSORY):
        case static_cast<int>(PACK): return topVFX;
        case static_cast<int>(BOTTOM): return bottomVFX;
        case static_cast<int>(FOOTWEAR): return footVFX;
        default: return nullptr;
    }
}

// ---- The avatar

void AvatarCustomizationPanel::OnStart() {
    defaultHair = ItemManager::GetItem<AccessoriesVO>("Male_Hair_1");
    if (PlayerManager::playerData()->hasAvatar()) {
        avatarData = std::make_shared<AvatarData>(*PlayerManager::playerData()->avatarData);  // whoever goes back has changed nothing
        LoadAvatar();
    } else {
        MakeNewAvatar();
    }
    SetupPanels();
    characterPreview->EventDrag.Add(Call<&AvatarCustomizationPanel::TurnAvatar>(this));
    characterModel->SetCustomizationExpression(CustomizationExpression::WAVE);
}

// It begins as its character comes, with hair.
void AvatarCustomizationPanel::MakeNewAvatar() {
    avatarData = std::make_shared<AvatarData>();
    avatarData->character = ItemManager::GetItem<CharacterVO>("CharacterHuman");
    const CharacterVO& character = *avatarData->character;
    AvatarCustomData& look = avatarData->customization;
    look.bodyType = BodyType::MALE;
    look.skin = character.skin;
    look.hairColor = look.eyebrowColor = character.hairColor;
    look.eyesColor = character.eyesColor;
    look.lipColor = character.lipColor;
    LoadAvatar();
    SelectItem(defaultHair);
    isAvatarChanged = true;
}

void AvatarCustomizationPanel::LoadAvatar() {
    if (characterModel) characterModel->CallDestroy();
    characterModel = ModelBaseController::LoadAvatar<ModelCharacterController>(avatarData);
    characterModel->object().SetParent(avatarContainer, false);
    characterModel->SwitchLayer(avatarContainer->layer);
    for (auto& panel : Living(panels)) panel.SetCharacterData(avatarData, characterModel);
}

void AvatarCustomizationPanel::EventSelectInventory(AvatarCustomizationInventoryUI& p_item, bool p_select) {
    if (const auto item = p_item.itemData.As<AccessoriesVO>()) {
        if (p_select) SelectItem(item);
        else RemoveItem(item);
        return;
    }
    if (const auto skin = p_item.itemData.As<AvatarSkinVO>()) {
        if (skin->partType == AccessoriesType::HEAD_WARPAINT) ChangeFacePaint(skin);
        else ChangeSkinColor(skin);
    }
    customizationVFX.ShowVFX(AccessoriesType::HEAD);
}

void AvatarCustomizationPanel::SelectItem(const Shared<AccessoriesVO>& p_item) {
    AvatarData::Items removed;
    if (!avatarData->AddItem(p_item, removed)) return;
    isAvatarChanged = true;
    characterModel->RemoveParts(removed);
    characterModel->AddPart(p_item);
    if (p_item->accessoriesType == AccessoriesType::HEAD_HAIRSTYLE) lastEquippedHair = p_item;
    TakeOffWhatDoesNotFit(*p_item);
    PutOnWhatGaveWay();
    customizationVFX.ShowVFX(p_item->accessoriesType);
}

// Some things take different places and still exclude each other.
void AvatarCustomizationPanel::TakeOffWhatDoesNotFit(const AccessoriesVO& p_item) {
    using enum AccessoriesType;
    constexpr const char* SHIN_GUARDS = "Shin_Guards_0";
    const auto takeOff = [this](ModelPartType p_part, const auto& p_isIt) {
        const Shared<AccessoriesVO> worn = avatarData->GetAddedPart(p_part);
        if (worn && p_isIt(*worn)) RemoveItem(worn);
    };
    const auto isOf = [](AccessoriesType p_type) { return [p_type](const AccessoriesVO& p_worn) { return p_worn.accessoriesType == p_type; }; };
    if (p_item.accessoriesType == HEAD_HAIRSTYLE) takeOff(ModelPartType::HEAD_ACCESSORY, [](const AccessoriesVO&) { return true; });
    if (p_item.accessoriesType == BOTTOM_LEGGINGS) takeOff(ModelPartType::PANTS, isOf(BOTTOM_PANTS));
    if (p_item.accessoriesType == FOOTWEAR_BOOTS)
        takeOff(ModelPartType::ARMOR_LEGS, [](const AccessoriesVO& p_worn) { return p_worn.id == SHIN_GUARDS; });
    if (p_item.id == SHIN_GUARDS) takeOff(ModelPartType::SHOES, isOf(FOOTWEAR_BOOTS));
}

bool AvatarCustomizationPanel::RemoveItem(const Shared<AccessoriesVO>& p_item) {
    using enum AccessoriesType;
    if (!avatarData->RemoveItem(p_item)) return false;
    isAvatarChanged = true;
    characterModel->RemovePart(p_item);
    if (p_item->accessoriesType == HEAD_HAIRSTYLE) SelectItem(defaultHair);
    if (p_item->accessoriesType == FULL_SET || p_item->isUseTargetPartAlt) PutHairBack();
    PutOnWhatGaveWay();
    return true;
}

// A costume's hood and a hat take each other's place on the model only: without the one, the other is seen again.
void AvatarCustomizationPanel::PutOnWhatGaveWay() {
    const auto isSeen = [this](const Shared<AccessoriesVO>& p_item) {
        return !p_item || p_item->partTypes.empty() || characterModel->modelRender.IsHasPart(p_item->partTypes.front());
    };
    for (const auto& item : *avatarData->items)
        if (!isSeen(item) || !std::all_of(item->componentParts.begin(), item->componentParts.end(), isSeen)) characterModel->AddPart(item);
}

// As it was before it had to fit under something.
void AvatarCustomizationPanel::PutHairBack() {
    if (const Shared<AccessoriesVO> hair = avatarData->GetAddedPart(ModelPartType::HAIR)) characterModel->AddPart(hair);
    else SelectItem(lastEquippedHair ? lastEquippedHair : defaultHair);
}

void AvatarCustomizationPanel::ChangeSkinColor(const Shared<AvatarSkinVO>& p_skin) {
    isAvatarChanged = true;
    avatarData->customization.skin = p_skin;
    characterModel->UpdateSkin(p_skin);
}

void AvatarCustomizationPanel::ChangeFacePaint(const Shared<AvatarSkinVO>& p_facePaint) {
    isAvatarChanged = true;
    avatarData->customization.facePaint = p_facePaint;
    characterModel->UpdateFacePaint(p_facePaint);
}

void AvatarCustomizationPanel::ChangeColor(ModelPartType p_part, const Color& p_color) {
    isAvatarChanged = true;
    AvatarCustomData& look = avatarData->customization;
    if (p_part == ModelPartType::FACE_PAINT) {
        look.facePaintColor.SetRedColor(p_color);
        return characterModel->UpdateFacePaintColors(look.facePaintColor);
    }
    look.SetPartColor(p_part, p_color);
    if (p_part == ModelPartType::EYES) characterModel->UpdateEyeGreenColor(p_color);
    else characterModel->UpdatePartRedColor(p_part, p_color);
}

void AvatarCustomizationPanel::ChangeBlendShapes(ModelPartType p_part, const BlendShapeGroupValue& p_form) {
    isAvatarChanged = true;
    avatarData->customization.headBlendshape.Merge(p_form);
    characterModel->UpdatePartBlendshapes(p_part, p_form);
}

void AvatarCustomizationPanel::ChangeBodyType(BodyType p_body) {
    if (avatarData->customization.bodyType == p_body) return;
    isAvatarChanged = true;
    avatarData->customization.bodyType = p_body;
    LoadAvatar();
}

}  // namespace game
