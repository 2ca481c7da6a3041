#include "game/world/ui/menus/WorldHUDPetPanel.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/PetController.h"
#include "game/pets/ui/PetActionLists.h"
#include "game/pets/ui/PetItemLists.h"
#include "game/pets/ui/PetPreviewPanel.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/guide/videos/VideoConfig.h"
#include "game/ui/StatusBanner.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(WorldHUDPetPanel)

void WorldHUDPetPanel::Init() {
    Parent::Init();
    for (const Ref<BasePanel> page : {Ref<BasePanel>(petTrainingPage), Ref<BasePanel>(petActionPage), Ref<BasePanel>(petFeedingPage)}) page->Init();
    const Shared<PetData> pet = PetManager::selectedPet.As<PetData>();
    PetPreviewPanel::currentPetType = pet ? pet->Pet->petType : PetType::ANIMAL;
    ChooseKind();
    UpdateIcons();
}

void WorldHUDPetPanel::AddEvents() {
    PetManager::EventDoneAction.Add(Call<&WorldHUDPetPanel::DoneAction>(this));
    PetManager::EventRemoveFood.Add(Call<&WorldHUDPetPanel::RebuildFoodList>(this));
    Listen(WorldUIEventId::SHOW_PLAYER_PETS, Call<&WorldHUDPetPanel::EventShowPets>(this));
    Listen(AnswerTo(SFSCommand::PET_DO_ACTION), Call<&WorldHUDPetPanel::EventPetProgress>(this));
}

void WorldHUDPetPanel::RemoveEvents() {
    Parent::RemoveEvents();
    PetManager::EventDoneAction.Remove(Call<&WorldHUDPetPanel::DoneAction>(this));
    PetManager::EventRemoveFood.Remove(Call<&WorldHUDPetPanel::RebuildFoodList>(this));
}

// ---- Opening and closing

void WorldHUDPetPanel::ShowMenu(bool p_show) {
    Parent::ShowMenu(p_show);
    if (p_show) {
        ChooseKind();
        return UpdateIcons();
    }
    for (Toggle& toggle : LiveList(menuToggleBtns)) toggle.Set(false);
}

void WorldHUDPetPanel::OnUIClickButtonAction() {
    Parent::OnUIClickButtonAction();
    for (Toggle& toggle : LiveList(menuToggleBtns)) toggle.Set(false);
}

static PetType OtherKind(PetType p_kind) { return p_kind == PetType::DRONE ? PetType::ANIMAL : PetType::DRONE; }

// Returns the egg that the hub shows before any pet, even if it is not of the kind that is out: one that is ready to hatch, or else a new one.
static Shared<EggData> FindEggToShow() {
    const PetType shown = PetPreviewPanel::currentPetType;
    for (const PetType kind : {shown, OtherKind(shown)})
        if (const Shared<EggData> egg = PetManager::FindReadyEgg(kind)) return egg;
    return PetManager::GetEggById(PetManager::newEggId);
}

static PetType KindOf(const EggData& p_egg) { return p_egg.Egg->spawns.front().petType; }

void WorldHUDPetPanel::OnUIClickBtnPet() {
    if (const Shared<EggData> egg = FindEggToShow()) {
        PetPreviewPanel::currentPetType = KindOf(*egg);
        PetManager::SelectPet(egg);
        if (egg->player_egg_id == PetManager::newEggId) PetManager::newEggId.clear();
    }
    CloseAndPublish(WorldUIEventId::SHOW_PLAYER_PETS, PanelState::TOGGLE);
    NarrativeManager::Instance().CheckAndShowInstructionVideo(VideoConfig::HELP_PETDRONES);
    UpdateIcons();
}

// ---- Eggs that are ready to hatch

void WorldHUDPetPanel::OnLateFrame() {
    Parent::OnLateFrame();
    CountReadyEggs();
}

void WorldHUDPetPanel::CountReadyEggs() {
    const auto count = std::ranges::count_if(PetManager::eggs, [](const Shared<EggData>& p_egg) { return p_egg->GetRemainingTimeInSeconds() <= 0; });
    lblReadyEggs->text = ToText(count);
    lblReadyEggs->object().parent()->SetActive(count > 0);
    if (count > 0 && !hasMentionedEggs) MentionEggs();
}

// The guide announces an egg in any realm that allows pets, also when the pet hub has not been opened there.
void WorldHUDPetPanel::MentionEggs() {
    const Ref<WorldController> world = WorldController::instance;
    if (!world || !world->isReady || !WorldRoomManager::isAllowPet() || SceneObject::FindFirst<PetPreviewPanel>()) return;
    hasMentionedEggs = true;
    NarrativeManager::Instance().AnnounceReadyEgg();
}

// ---- Animals and drones

// The menu is for the kind of the pet that is out, or of the egg that the hub would show, or for the only kind that the player has.
void WorldHUDPetPanel::ChooseKind() {
    PetType& kind = PetPreviewPanel::currentPetType;
    const PetType shown = kind, other = OtherKind(kind);
    const Ref<PetController> pet = PetManager::currentPlayerPet;
    if (pet && pet->petData) kind = pet->petData->Pet->petType;
    else if (const Shared<EggData> egg = FindEggToShow()) kind = KindOf(*egg);
    else if (PetManager::GetPetInventoryItemsByTYpe(shown).empty() && !PetManager::GetPetInventoryItemsByTYpe(other).empty()) kind = other;
    if (kind != shown) PetManager::OnDoPetAction = nullptr;  // commands need the hub of this kind
}

void WorldHUDPetPanel::EventShowPets(PanelState p_state) {
    if (p_state == PetPreviewPanel::OTHER_HUB) UpdateIcons();
}

const char* WorldHUDPetPanel::buttonIcon() { return PetPreviewPanel::currentPetType == PetType::DRONE ? "<sprite=quadcopter>" : "<sprite=paw>"; }

void WorldHUDPetPanel::UpdateIcons() {
    const bool isDrone = PetPreviewPanel::currentPetType == PetType::DRONE;
    petIcon->spriteName = isDrone ? "Icon_DroneBot" : "Icon_Pet";
    petFoodIcon->spriteName = isDrone ? "Icon_Charging" : "Icon_Feed";
    petHomeIcon->spriteName = isDrone ? "Icon_Charging_House" : "Icon_Pets_Paw";
    lblFood->text = isDrone ? "Charge" : "Food";
    lblHome->text = isDrone ? "My drones" : "My pets";
    if (petTrainingPage->isShow()) RebuildTrainingList();
    if (petActionPage->isShow()) RebuildActionList();
    if (petFeedingPage->isShow()) RebuildFoodList();
}

// ---- Tabs

// The menu stays open while its tabs are used.
void WorldHUDPetPanel::ShowPage(BasePanel& p_page, bool p_selected) {
    p_page.object().SetActive(p_selected);
    if (!p_selected) return;
    KeepMenuOpen();
    Audio::Play("dari_petmanage_select");
}

void WorldHUDPetPanel::OnPetTraining(bool p_selected) {
    ShowPage(*petTrainingPage, p_selected);
    if (p_selected) RebuildTrainingList();
}

void WorldHUDPetPanel::OnPetAction(bool p_selected) {
    ShowPage(*petActionPage, p_selected);
    if (p_selected) RebuildActionList();
}

void WorldHUDPetPanel::OnPetFood(bool p_selected) {
    ShowPage(*petFeedingPage, p_selected);
    if (p_selected) RebuildFoodList();
}

// ---- Content of the tabs

void WorldHUDPetPanel::RebuildFoodList() {
    PetManager::LoadPetfoodFromInventory();
    petFeedingPage->ClearPage();
    for (const Shared<PetFoodData>& food : PetManager::GetFoods(PetPreviewPanel::currentPetType)) petFeedingPage->AddItem(food);
    noFood->SetActive(petFeedingPage->itemCount() == 0);
    petFeedingPage->onSelectItemCallback = {this, [this](const Shared<Record>& p_food) {
                                                MakeSureOfHub();
                                                PetManager::DoFeedPet(p_food.As<PetFoodData>());
                                                ShowMenu(false);
                                                MentionMissingPet();
                                            }};
}

// Returns the pet that is out, or else the one that the pet hub would show.
static Shared<PetData> FindPet() {
    const Ref<PetController> out = PetManager::currentPlayerPet;
    if (out && out->petData && out->petData->Pet->petType == PetPreviewPanel::currentPetType) return out->petData;
    const Shared<PetData> selected = PetManager::selectedPet.As<PetData>();
    return selected && selected->Pet->petType == PetPreviewPanel::currentPetType ? selected
                                                                                 : PetManager::GetFirstItemByType(PetPreviewPanel::currentPetType);
}

// Lists all that a pet can learn, for a player who has none yet.
static std::vector<Shared<PetActionData>> ListLearntActions(PetType p_kind) {
    PetData example;
    example.Pet = std::make_shared<PetVO>();
    example.Pet->petType = p_kind;
    PetManager::LoadActionsToPet(example);
    for (const Shared<PetActionData>& action : example.petActions) action->SetProgress(PetManager::stageProgresses.back());
    return example.petActions;
}

void WorldHUDPetPanel::RebuildTrainingList() { RebuildActions(*petTrainingPage, false); }
void WorldHUDPetPanel::RebuildActionList() { RebuildActions(*petActionPage, true); }

void WorldHUDPetPanel::RebuildActions(PetActionPage& p_page, bool p_isTrained) {
    const Shared<PetData> pet = FindPet();
    p_page.ClearPage();
    for (const Shared<PetActionData>& action : pet ? pet->petActions : ListLearntActions(PetPreviewPanel::currentPetType))
        if (action->isCompletedTraining || !p_isTrained) p_page.AddItem(action);
    p_page.EnableItems();
    ToggleOtherActions(p_page);
    p_page.onSelectItemCallback = {this, [this, p_isTrained](const Shared<Record>& p_action) { SelectAction(p_action, p_isTrained); }};
}

void WorldHUDPetPanel::DoneAction() { ToggleOtherActions(*petActionPage); }

// By the time of the server's answer the menu may be open again. A trick that the pet has just learnt joins the others.
void WorldHUDPetPanel::EventPetProgress() {
    const Shared<PetData> pet = FindPet();
    if (!pet || !petActionPage->isShow()) return;
    const auto learnt = std::ranges::count_if(pet->petActions, [](const auto& p_action) { return p_action->isCompletedTraining; });
    if (petActionPage->itemCount() != learnt) RebuildActionList();
}

void WorldHUDPetPanel::ToggleOtherActions(PetActionPage& p_page) const {
    const Ref<PetController> pet = PetManager::currentPlayerPet;
    if (!pet || !pet->isDoingAction) return p_page.EnableItems();
    if (pet->selectedActionData && pet->selectedActionData->actionVO) p_page.DisableItems(*pet->selectedActionData->actionVO);
}

// Creates the pet hub if it does not exist yet, since it carries out the commands that are given here.
void WorldHUDPetPanel::MakeSureOfHub() {
    if (PetManager::OnDoPetAction) return;
    for (int time = 0; time < 2; ++time) EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_PETS, PanelState::TOGGLE);
}

void WorldHUDPetPanel::SelectAction(const Shared<Record>& p_action, bool p_isTrained) {
    const Shared<PetActionData> action = p_action.As<PetActionData>();
    if (action->isCompletedTraining != p_isTrained) return;
    MakeSureOfHub();
    PetManager::DoPetAction(action);
    ShowMenu(false);
    Audio::Play("dari_menu_select");
    MentionMissingPet();
}

// Says why nothing happens when the player has no pet of this kind.
void WorldHUDPetPanel::MentionMissingPet() {
    if (FindPet() || SceneObject::FindFirst<PetPreviewPanel>()) return;  // an egg may be hatching there
    const bool isDrone = PetPreviewPanel::currentPetType == PetType::DRONE;
    StatusBanner::ShowNews(isDrone ? "You need a drone first. Take a look under \"My drones\"."
                                   : "You need a pet first. Take a look under \"My pets\".");
}

}  // namespace game
