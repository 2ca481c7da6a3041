#include "game/world/ui/WorldPanelManager.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/input/PlayKeys.h"
#include "engine/object/Register.h"
#include "game/avatar/editor/AvatarCustomizationPanel.h"
#include "game/character/input/InputController.h"
#include "game/core/WorldEventId.h"
#include "game/data/PlayerManager.h"
#include "game/pets/ui/PetPreviewPanel.h"
#include "game/progression/chat/ChatMessageHistory.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/shop/ShopCatalogPanel.h"
#include "game/shop/ShopQuickPurchasePanel.h"
#include "game/ui/BackKey.h"
#include "game/ui/StatusBanner.h"
#include "game/world/map/WorldMapTeleporterPanel.h"
#include "game/world/realm/WorldController.h"
#include "game/world/shooter/WorldShooterController.h"
#include "game/world/ui/buddies/ReportPlayerPanel.h"
#include "game/world/ui/buddies/WorldBuddyPanel.h"
#include "game/world/ui/buddies/WorldPlayerPreviewPanel.h"
#include "game/world/ui/builder/WorldBuilderPanel.h"
#include "game/world/ui/crafting/WorldCraftingPanel.h"
#include "game/world/ui/dialogs/WorldGameSelectionPanel.h"
#include "game/world/ui/help/PromoCodePanel.h"
#include "game/world/ui/help/WorldHelpPanel.h"
#include "game/world/ui/help/WorldLinkAccountPanel.h"
#include "game/world/ui/help/WorldModeratorPanel.h"
#include "game/world/ui/help/WorldSettingsPanel.h"
#include "game/world/ui/hud/WorldHUDBottomPanel.h"
#include "game/world/ui/hud/WorldMainHUD.h"
#include "game/world/ui/menus/WorldQuickInventoryPanel.h"
#include "game/world/ui/photo/PolaroidPanel.h"
#include "game/world/ui/quests/WorldHUDGameEventPanel.h"
#include "game/world/ui/realms/PlayerWorldPanel.h"
#include "game/world/ui/status/WorldHUDTopPanel.h"

namespace game {

REGISTER(WorldPanelManager)

// One row of PANELS.
struct WorldPanelKind {
    enum Cover {
        WINDOW,       // takes the place of the other panels
        OVERLAY,      // lies over them, and stays when another one opens
        WORKBENCH,    // lies over them, with the HUD's bars put away
        TOOLS,        // takes the place of the HUD as well; the player may still walk
        FULL_SCREEN,  // takes the place of the HUD and the controls
    };
    using Shower = void (*)(BasePanel& p_panel, PanelState p_state, const Payload& p_argument);

    EventId<> eventId;
    BasePanel& (*generate)();
    Shower show = [](BasePanel& p_panel, PanelState, const Payload&) { p_panel.Show(); };
    Cover cover = WINDOW;
    void (*hide)(BasePanel& p_panel) = [](BasePanel& p_panel) { p_panel.Hide(); };
    PanelState ownState = PanelState::SHOW;  // a special state that this panel's show function knows
    bool isMode = false;                     // the event also switches a mode, which ends when another panel takes the place of this one
};

template <class Panel> static BasePanel& Generate() { return Panel::GeneratePanel(); }

static void ShowLinkForm(BasePanel& p_panel, PanelState, const Payload&) {
    auto& panel = static_cast<WorldLinkAccountPanel&>(p_panel);
    const PlayerData& player = *PlayerManager::playerData();
    if (player.isParentLinked) panel.ShowCode(player.linkCode);
    else panel.ShowSubmit();
}

// A panel about a user or an offer, which its event carries.
template <class Panel, class Subject>
static WorldPanelKind About(EventId<PanelState, Subject> p_event, WorldPanelKind::Cover p_cover = WorldPanelKind::WINDOW) {
    const auto show = [](BasePanel& p_panel, PanelState, const Payload& p_subject) { static_cast<Panel&>(p_panel).Show(p_subject.As<Subject>()); };
    return {p_event, Generate<Panel>, show, p_cover};
}

// ---- The avatar editor, which is made anew each time

static void OnHideAvatarCustomizationPanel() { EventManager::DispatchEvent(WorldUIEventId::SHOW_AVATAR_MANAGER, PanelState::HIDE); }

static BasePanel& GenerateAvatarEditor() {
    AvatarCustomizationPanel& editor = *AvatarCustomizationPanel::GeneratePanel();
    editor.EventClickBack = editor.EventClickPlay = Call<&OnHideAvatarCustomizationPanel>();
    editor.SetLook(true);
    editor.playButton->Add<BackKey>();  // the play button is the only way out; in a new player's editor Escape does not press it
    return editor;
}

static void ShowAvatarEditor(BasePanel& p_panel, PanelState p_state, const Payload&) {
    auto& editor = static_cast<AvatarCustomizationPanel&>(p_panel);
    editor.Show(false);
    if (p_state != PanelState::AVATAR_WEAPONS) return;
    editor.weaponPanel->EventSelectBack = Call<&AvatarCustomizationPanel::OnUIClickClose>(&editor);  // weapons do not change the avatar
    constexpr float LOAD_SECONDS = 0.1f;                                                             // the editor has its avatar by then
    editor.CallLater(LOAD_SECONDS, [&editor] { editor._EventSelectCategory(AccessoriesType::WEAPON); });
}

static void DestroyPanel(BasePanel& p_panel) { p_panel.Close(true); }

// ---- The coin shop

static void ShowShop(BasePanel& p_panel, PanelState p_state, const Payload&) {
    auto& shop = static_cast<ShopCatalogPanel&>(p_panel);
    if (p_state != PanelState::PET_SHOP) return shop.Show();
    shop.Show(PetPreviewPanel::currentPetType == PetType::DRONE ? "Category_Drone" : "Category_Pets");
}

// ---- The panels of the builders

template <WorldHandleMode MODE> static void ShowBuilder(BasePanel& p_panel, PanelState, const Payload&) {
    p_panel.Show();
    static_cast<WorldBuilderPanel&>(p_panel).SetMode(MODE);
}

// ---- WorldPanelManager

static const WorldPanelKind PANELS[] = {
    {WorldUIEventId::SHOW_BUDDY_PANEL, Generate<WorldBuddyPanel>},
    {WorldUIEventId::SHOW_PLAYER_PETS, Generate<PetPreviewPanel>},
    About<WorldPlayerPreviewPanel>(WorldUIEventId::SHOW_PLAYER_PREVIEW),
    About<PlayerWorldPanel>(WorldUIEventId::SHOW_PLAYER_WORLD),
    {WorldUIEventId::SHOW_AVATAR_MANAGER, GenerateAvatarEditor, ShowAvatarEditor, WorldPanelKind::FULL_SCREEN, DestroyPanel,
     PanelState::AVATAR_WEAPONS},
    {.eventId = WorldUIEventId::SHOW_SHOP, .generate = Generate<ShopCatalogPanel>, .show = ShowShop, .ownState = PanelState::PET_SHOP},
    About<ShopQuickPurchasePanel>(WorldUIEventId::SHOW_QUICK_PURCHASE),
    {WorldUIEventId::SHOW_MAP_TELEPORTER, Generate<WorldMapTeleporterPanel>},
    {WorldUIEventId::SHOW_HELP_HELP_PANEL, Generate<WorldHelpPanel>},
    {WorldUIEventId::SHOW_HELP_MODERATOR_PANEL, Generate<WorldModeratorPanel>},
    {WorldUIEventId::SHOW_HELP_SETTINGS_PANEL, Generate<WorldSettingsPanel>},
    {WorldUIEventId::SHOW_HELP_PROMO_PANEL, Generate<PromoCodePanel>},
    {WorldUIEventId::SHOW_LINK_ACCOUNT_PANEL, Generate<WorldLinkAccountPanel>, ShowLinkForm},
    {.eventId = WorldUIEventId::SHOW_POLAROID_PANEL, .generate = Generate<PolaroidPanel>, .cover = WorldPanelKind::FULL_SCREEN},
    {WorldUIEventId::SHOW_GAME_SELECTION_PANEL, Generate<WorldGameSelectionPanel>},
    {WorldUIEventId::SHOW_CHAT_MESSAGE_HISTORY, Generate<ChatMessageHistory>},
    {.eventId = WorldEventId::BUILDER_GLOBAL_MODE_TRIGGER,
     .generate = Generate<WorldBuilderPanel>,
     .show = ShowBuilder<WorldHandleMode::BUILDER_GLOBAL>,
     .cover = WorldPanelKind::TOOLS,
     .isMode = true},
    {.eventId = WorldEventId::BUILDER_MACHINE_MODE_TRIGGER,
     .generate = Generate<WorldBuilderPanel>,
     .show = ShowBuilder<WorldHandleMode::BUILDER_MACHINE>,
     .cover = WorldPanelKind::TOOLS,
     .isMode = true},
    {.eventId = WorldEventId::CRAFTING_MODE_TRIGGER, .generate = Generate<WorldCraftingPanel>, .cover = WorldPanelKind::WORKBENCH, .isMode = true},
    About<ReportPlayerPanel>(WorldUIEventId::SHOW_REPORT_PLAYER_PANEL, WorldPanelKind::OVERLAY),
};

void WorldPanelManager::Init() {
    if (!mainHUD) mainHUD = object().Get<WorldMainHUD>();
    Parent::Init();
}

// By text, since the events of modes carry a bool, and content publishes any of them with a PanelState.
void WorldPanelManager::AddEvents() {
    for (const WorldPanelKind& kind : PANELS) listeners.Add(kind.eventId.text, Call<&WorldPanelManager::EventShowPanel>(this));
    Listen(WorldEventId::SOCIAL_CATCH, Call<&WorldPanelManager::EventCatch>(this));
    ShopManager::EventSelectItem.Add(Call<&WorldPanelManager::ShowQuickPurchasePanel>(this));
}

void WorldPanelManager::OnUIClickTogglePanel(const std::string& p_eventId) {
    EventManager::DispatchEvent(p_eventId, PanelState::TOGGLE);
    Audio::Play("dari_menu_select");
}

static PanelState StateIn(const EventObject& p_event) {
    if (p_event.data.Is<bool>()) return p_event.data.As<bool>() ? PanelState::SHOW : PanelState::HIDE;
    return p_event.data.As<PanelState>();
}

// Pets and drones have a hub each, of which only one is kept.
static void CloseOtherHub(const Ref<BasePanel>& p_kept) {
    const Ref<PetPreviewPanel> hub = p_kept.As<PetPreviewPanel>();
    if (!hub || hub->petType == PetPreviewPanel::currentPetType) return;
    hub->Hide();
    if (hub->isShow()) PetPreviewPanel::currentPetType = hub->petType;  // an egg is hatching there
    else hub->CallDestroy();
}

void WorldPanelManager::EventShowPanel(const EventObject& p_event) {
    const WorldPanelKind& kind = *std::ranges::find(PANELS, p_event.eventId, [](const WorldPanelKind& p_kind) { return p_kind.eventId.text; });
    const PanelState state = StateIn(p_event);
    CloseOtherHub(panels[&kind]);
    const bool isToggled = state > PanelState::SHOW && state != PanelState::PET_SHOP;
    const bool shows = isToggled ? !IsShown(kind) : state != PanelState::HIDE;
    if (shows) ShowPanel(kind, state == kind.ownState ? state : PanelState::SHOW, p_event.data2);
    else HidePanel(kind);
}

// The player may have accepted the invitation while a panel was open.
void WorldPanelManager::EventCatch(bool p_isPlaying) {
    if (p_isPlaying) HideAllPanels(false);
}

// While the shop is open it shows its own panels for the selected item.
void WorldPanelManager::ShowQuickPurchasePanel(const Shared<ItemShopData>& p_entry, bool, const std::string&) {
    if (!SceneObject::FindFirst<ShopCatalogPanel>()) EventManager::DispatchEvent(WorldUIEventId::SHOW_QUICK_PURCHASE, PanelState::SHOW, p_entry);
}

void WorldPanelManager::ShowPanel(const WorldPanelKind& p_kind, PanelState p_state, const Payload& p_argument) {
    if (p_kind.cover == WorldPanelKind::WORKBENCH) ShowBars(false);
    else if (p_kind.cover != WorldPanelKind::OVERLAY) HideAllPanels(p_kind.cover >= WorldPanelKind::TOOLS);
    if (p_kind.cover == WorldPanelKind::TOOLS) ShowControls(true);
    Ref<BasePanel>& panel = panels[&p_kind];
    if (!panel || panel->isDestroyed()) {
        panel = &p_kind.generate();
        panel->object().SetParent(object().parent(), false);
    }
    p_kind.show(*panel, p_state, p_argument);
}

// A full-screen panel may have hidden itself already, and the HUD still has to come back.
void WorldPanelManager::HidePanel(const WorldPanelKind& p_kind) {
    const Ref<BasePanel> panel = panels[&p_kind];
    if (!panel || panel->isDestroyed()) return;
    p_kind.hide(*panel);
    if (p_kind.cover == WorldPanelKind::WORKBENCH) ShowBars(true);
    if (p_kind.cover >= WorldPanelKind::TOOLS) ShowMainHUD(true);
}

bool WorldPanelManager::hasOpenPanel() const {
    return std::ranges::any_of(panels, [](const auto& p_entry) { return p_entry.second && p_entry.second->isShow(); });
}

void WorldPanelManager::HideAllPanels(bool p_hideMainHUD) {
    for (const WorldPanelKind& kind : PANELS) {
        if (kind.cover == WorldPanelKind::OVERLAY || !IsShown(kind)) continue;
        if (kind.isMode) EventManager::DispatchEvent(kind.eventId.text, false);
        else HidePanel(kind);
    }
    if (mainHUD && mainHUD->quickInventoryPanel && mainHUD->quickInventoryPanel->isShowMenu()) mainHUD->quickInventoryPanel->ShowMenu(false);
    if (p_hideMainHUD) ShowMainHUD(false);
}

void WorldPanelManager::ShowMainHUD(bool p_show) {
    ShowControls(p_show);
    if (const auto world = WorldController::instance; world && world->shooterController) world->shooterController->ShowPlayPanel(p_show);
    if (!mainHUD) return;
    if (mainHUD->inputControllers)  // the shooter HUD, which replaces them, is hidden as well
        mainHUD->inputControllers->SetActive(!p_show || !mainHUD->isShooterMode);
    if (!p_show) return mainHUD->Hide();
    mainHUD->Show();
    if (mainHUD->bottomPanel) mainHUD->bottomPanel->ShowMenu(true);
}

// Leaves the controls, notices and pop-ups.
void WorldPanelManager::ShowBars(bool p_show) {
    if (!mainHUD) return;
    if (mainHUD->bottomPanel) mainHUD->bottomPanel->ShowMenu(p_show);
    for (const Ref<WorldBasePanel> bar : {Ref<WorldBasePanel>(mainHUD->topPanel), Ref<WorldBasePanel>(mainHUD->quickInventoryPanel)})
        if (bar) p_show ? bar->Show() : bar->Hide();
}

void WorldPanelManager::ShowControls(bool p_show) {
    areControlsHidden = !p_show;
    if (!InputController::instance) return;
    for (const std::string_view id : {InputComponentId::JOYSTICK_LEFT, InputComponentId::BUTTON_A, InputComponentId::BUTTON_B})
        InputController::instance->ShowInputComponent(id, p_show);
}

// While the controls are hidden, the keys do not steer either. The bar's arrow and the notices of events would stick out from under many panels.
void WorldPanelManager::OnFrame() {
    if (areControlsHidden) PlayKeys::Suspend();
    if (!mainHUD) return;
    const bool isCovered = hasOpenPanel() || NotificationDialogManager::isShowing();
    if (mainHUD->bottomPanel) mainHUD->bottomPanel->btnAction->SetActive(!isCovered);
    if (mainHUD->gameEventPanel) mainHUD->gameEventPanel->SetCovered(isCovered || StatusBanner::isBelowDock());
}

bool WorldPanelManager::IsShown(const WorldPanelKind& p_kind) {
    const Ref<BasePanel> panel = panels[&p_kind];
    return panel && panel->isShow();
}

}  // namespace game
