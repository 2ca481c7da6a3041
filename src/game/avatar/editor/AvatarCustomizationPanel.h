#pragma once

#include <string>
#include <vector>

#include "engine/render/ParticleSystem.h"
#include "game/avatar/editor/AvatarCustomizationBasePanel.h"

namespace game {

// The menu of the avatar editor: a button for each area of the body.
class AvatarCustomizationMainPanel : public BasePanel {
    EXPOSE(AvatarCustomizationMainPanel, BasePanel, headerLbl, btnWeapon, OnUIClickCategory)
public:
    Callback<void(AccessoriesType)> EventSelectCategory;
    Ref<Label> headerLbl;
    Ref<SceneObject> btnWeapon;

    void OnUIClickCategory(AccessoriesType p_type);
};

// What sparkles where the avatar has changed.
struct AvatarCustomizationVFX {
    EXPOSE(AvatarCustomizationVFX, void, headVFX, bodyVFX, topVFX, bottomVFX, footVFX)
public:
    Ref<ParticleSystem> headVFX, bodyVFX, topVFX, bottomVFX, footVFX;

    void ShowVFX(AccessoriesType p_type);

private:
    Ref<ParticleSystem> Find(AccessoriesType p_type) const;  // none for weapons and the like
};

// The avatar editor, in which a new player designs an avatar and others change theirs. Everything shows on the avatar at once, and is kept
// when the player presses play.
class AvatarCustomizationPanel : public BasePanel {
    EXPOSE(AvatarCustomizationPanel, BasePanel, playButton, backButton, characterPreview, stage, avatarContainer, initialCamera, customizationVFX,
           mainPanel, panels, backgrounds, backgroundVFX, OnUIClickPlay)
public:
    Callback<void()> EventClickPlay, EventClickBack;

    static Ref<AvatarCustomizationPanel> GeneratePanel(const std::string& p_path = "UI/Customization/AvatarCustomizationPanel");

    Ref<SceneObject> playButton, backButton;
    Ref<TouchArea> characterPreview;   // a finger on it turns the avatar
    Ref<SceneObject> stage;            // where the avatar stands, with its cameras and all that is seen around it
    Ref<SceneObject> avatarContainer;  // its place there
    Ref<VirtualCamera> initialCamera;  // sees all of it
    AvatarCustomizationVFX customizationVFX;
    Ref<AvatarCustomizationMainPanel> mainPanel;
    std::vector<Ref<AvatarCustomizationBasePanel>> panels;
    std::vector<Ref<SceneObject>> backgrounds;  // for a new avatar, and for one that has been made before
    Ref<SceneObject> backgroundVFX;             // for a new one

    Shared<AvatarData> avatarData;
    Ref<ModelCharacterController> characterModel;
    bool isAvatarChanged = false;

    void SetLook(bool p_isAvatarAlreadyCreated);
    void Show() override { Show(true); }
    void Show(bool p_showBackButton);
    void Hide() override;
    void OnUIClickClose() override;
    void OnUIClickPlay();
    void _EventSelectCategory(AccessoriesType p_type) { EventSelectCategory(p_type); }
    Ref<AvatarCustomizationWeaponPanel> GetWeaponPanel() const;
    void EnableBackgroundEffects(bool p_enable);

    // ---- Changes of the avatar, which show at once
    void SelectItem(const Shared<AccessoriesVO>& p_item);
    bool RemoveItem(const Shared<AccessoriesVO>& p_item);  // false when it was not worn
    void ChangeSkinColor(const Shared<AvatarSkinVO>& p_skin);
    void ChangeFacePaint(const Shared<AvatarSkinVO>& p_facePaint);
    void ChangeColor(ModelPartType p_part, const Color& p_color);
    void ChangeBlendShapes(ModelPartType p_part, const BlendShapeGroupValue& p_form);
    void ChangeBodyType(BodyType p_body);

    void OnCreate() override;
    void OnStart() override;

private:
    void SetupPanels();
    void ShowMainPanel();
    void ShowView(const Ref<VirtualCamera>& p_view);
    void EventSelectCategory(AccessoriesType p_type);
    void EventSelectInventory(AvatarCustomizationInventoryUI& p_item, bool p_select);

    void MakeNewAvatar();
    void LoadAvatar();  // makes the model anew
    void TakeOffWhatDoesNotFit(const AccessoriesVO& p_item);
    void PutHairBack();
    void PutOnWhatGaveWay();

    void TurnAvatar(const Vector2& p_way);
    void StartEventPlay();
    void RestoreMusic();

    Shared<AccessoriesVO> defaultHair, lastEquippedHair;
    std::string previousBGM;
};

}  // namespace game
