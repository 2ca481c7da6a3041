#pragma once

#include "engine/ui/Controls.h"
#include "game/ui/BaseListTabButtonsUI.h"
#include "game/ui/BasePanel.h"

namespace game {

// Sound, music, graphics quality and language, and the log-out. A change takes effect at once and is kept with the profile.
class WorldSettingsPanel : public BasePanel {
    EXPOSE(WorldSettingsPanel, BasePanel, btnSFX, btnMusic, qualityTabs, lblLow, lblMed, lblBest, menuContainer, btnCreateAccount, EnableSFX,
           EnableMusic, SetLowQuality, SetMedQuality, SetBestQuality, OnUIClickLanguage, OnSelectLanguage, OnUIClickLogout)
public:
    static constexpr const char *TOGGLE_ON = "Swithc_ON", *TOGGLE_OFF = "Swithc_OFF";

    static WorldSettingsPanel& GeneratePanel(const std::string& p_path = "UI/Help/WorldSettingsPanel");

    Ref<Sprite> btnSFX, btnMusic;  // each with a Toggle
    Ref<BaseListTabButtonsUI> qualityTabs;
    Ref<Label> lblLow, lblMed, lblBest;
    Ref<SceneObject> menuContainer;  // the menu of languages
    Ref<Button> btnCreateAccount;    // for parents; optional

    void Init() override;
    void Show() override;

    void EnableSFX(bool p_enable);
    void EnableMusic(bool p_enable);
    void SetLowQuality() { SetQuality(0); }
    void SetMedQuality() { SetQuality(1); }
    void SetBestQuality() { SetQuality(2); }

    void ShowMenu(bool p_show) { menuContainer->SetActive(p_show); }
    void OnUIClickLanguage() { ShowMenu(true); }
    void OnSelectLanguage() { ShowMenu(false); }

    void EnableParentsAccountBtn(bool p_enable);
    void OnUIClickLogout();  // asks for confirmation first

    void OnEnable() override { EnableParentsAccountBtn(false); }

private:
    void SetQuality(int p_quality);
    void OnSettingChanged();
    void ShowSettings();
};

}  // namespace game
