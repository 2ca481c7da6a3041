#pragma once

#include <string>
#include <vector>

#include "game/avatar/editor/AvatarCustomizationBasePanel.h"
#include "game/avatar/editor/AvatarCustomizationMainPanel.h"
#include "game/avatar/editor/AvatarCustomizationVFX.h"

namespace game {

// The avatar editor, in which a new player designs an avatar and others change theirs. Changes are shown on the avatar at once, and are saved when
// the player presses play, or when the realm closes the editor.
class AvatarCustomizationPanel : public BasePanel {
    EXPOSE(AvatarCustomizationPanel, BasePanel, playButton, backButton, characterPreview, stage, avatarContainer, initialCamera, customizationVFX,
           mainPanel, panels, bodyPanel, weaponPanel, backgrounds, backgroundVFX, starterClothes, OnUIClickPlay)
public:
    Callback<void()> EventClickPlay, EventClickBack;

    static Ref<AvatarCustomizationPanel> GeneratePanel(const std::string& p_path = "UI/Customization/AvatarCustomizationPanel");

    Ref<SceneObject> playButton, backButton;
    Ref<TouchArea> characterPreview;   // dragging it turns the avatar
    Ref<SceneObject> stage;            // contains the avatar, the cameras and the surroundings
    Ref<SceneObject> avatarContainer;  // the parent of the avatar
    Ref<VirtualCamera> initialCamera;  // shows the whole avatar
    AvatarCustomizationVFX customizationVFX;
    Ref<AvatarCustomizationMainPanel> mainPanel;
    std::vector<Ref<AvatarCustomizationBasePanel>> panels;  // one for each area of the body, including these two:
    Ref<AvatarCustomizationBodyPanel> bodyPanel;
    Ref<AvatarCustomizationWeaponPanel> weaponPanel;
    std::vector<Ref<SceneObject>> backgrounds;  // for a new avatar, and for an existing one
    Ref<SceneObject> backgroundVFX;             // for a new avatar
    std::vector<std::string> starterClothes;    // the items that a new avatar wears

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
    Ref<AvatarCustomizationWeaponPanel> GetWeaponPanel() const { return weaponPanel; }
    void SetBackgroundTexture(std::size_t p_index);  // an index in backgrounds
    void EnableBackgroundEffects(bool p_enable);

    // ---- Changes of the avatar, which are visible at once
    void SelectItem(const Shared<AccessoriesVO>& p_item);
    bool RemoveItem(Shared<AccessoriesVO> p_item);  // returns false if it was not worn
    void ChangeSkinColor(const Shared<AvatarSkinVO>& p_skin);
    void ChangeFacePaint(const Shared<AvatarSkinVO>& p_facePaint);
    void ChangeFacePaintRedColor(const Color& p_color);
    void ChangeFacePaintGreenColor(const Color& p_color);
    void ChangeFacePaintBlueColor(const Color& p_color);
    void ChangeEyesColor(const Color& p_color);
    void ChangeLipColor(const Color& p_color);
    void ChangePartColor(ModelPartType p_part, const Color& p_color);
    void ChangePartColor(ModelPartType p_part, const Color& p_red, const Color& p_green, const Color& p_blue);

    // ---- Events of the panels
    void EventSelectInventory(AvatarCustomizationInventoryUI& p_item, bool p_select);
    void EventSelectColor(ModelPartType p_part, const Color& p_color);
    void EventSelectRGBColor(ModelPartType p_part, const Color& p_red, const Color& p_green, const Color& p_blue) {
        ChangePartColor(p_part, p_red, p_green, p_blue);
    }
    void EventSelectBlendShape(ModelPartType p_part, const BlendShapeGroupValue& p_form);
    void EventSelectBodyType(BodyType p_body);

    void AddEvents() override;
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnQuit() override { KeepChanges(); }

private:
    void Save();
    void KeepChanges();
    void StartEventPlay();
    void RestoreMusic();

    void SetupPanels();
    void HideAllPanels();
    void ShowMainPanel();
    void EventSelectCategory(AccessoriesType p_type);
    void ShowView(const Ref<VirtualCamera>& p_view);
    void TurnAvatarTo(float p_degrees) { turn = p_degrees; }
    void DragAvatar(const Vector2& p_delta);

    void SelectFaction(CharacterFaction p_faction);  // starts a new avatar
    void LoadAvatar();                               // creates the model again
    void Dress(const AvatarData::Items& p_removed = {});
    void ShowNewHair(const Shared<AccessoriesVO>& p_hair, const AvatarData::Items& p_removed);
    void ChangeFacePaintColor(void (ModelPartCustomColor::*p_set)(const Color&), const Color& p_color);
    AvatarCustomData& ChangeLook();

    Shared<AccessoriesVO> defaultHair, lastEquippedHair;
    std::string previousBGM;
    float turn = 0;  // the wanted rotation of the avatar in degrees; at 0 it faces the player
    bool hasLook = false, hasBackButton = false, isNewAvatar = true;
};

}  // namespace game
