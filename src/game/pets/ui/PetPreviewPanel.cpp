/*
 * Runs the hub of one pet type: it shows the selected pet or egg, and keeps the preview in step
 * with the pet that is out in the realm. Init hooks the panel to PetManager and picks what to
 * show; SetPet then swaps the record, the model, the texts and the buttons. Changes of affection
 * and energy arrive through the record's own events, which SetPet moves from the old pet to the
 * new one. While isEggCrackAnimating is set, hiding the panel and leaving for the store or the
 * other hub are refused.
 */
#include "game/pets/ui/PetPreviewPanel.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/text/Markup.h"
#include "game/core/LayerHelper.h"
#include "game/core/SceneLoader.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/pets/PetManager.h"
#include "game/pets/PetStats.h"
#include "game/pets/actor/ModelPetController.h"
#include "game/pets/actor/PetAnimatorController.h"
#include "game/pets/actor/PetController.h"
#include "game/pets/ui/SetPetNamePanel.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/guide/videos/VideoConfig.h"
#include "game/ui/InstantiatePanel.h"
#include "game/ui/StatusBanner.h"
#include "game/world/player/WorldHandlerPet.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(PetPreviewPanel)

PetPreviewPanel& PetPreviewPanel::GeneratePanel() {
    // The name of currentPetType picks the template, so the type has to be set before this call.
    return InstantiatePanel<PetPreviewPanel>(Text("UI/PetUI/", NameOf(currentPetType), "PreviewPanel"));
}

// ---- Initialisation, opening and closing

void PetPreviewPanel::Init() {
    Parent::Init();
    // These four are assigned, not added, so a hub that is initialised later takes them over.
    PetManager::OnFinishIncubating = Call<&PetPreviewPanel::OnFinishIncubation>(this);
    PetManager::OnProcessingIncubation = Call<&PetPreviewPanel::OnProcessingIncubation>(this);
    PetManager::OnDoPetAction = Call<&PetPreviewPanel::SelectPetAction>(this);
    PetManager::OnFeedPet = Call<&PetPreviewPanel::SelectPetFood>(this);
    // Comes before SelectFirst, because SetPet sets the buttons by isSpawned(), which needs
    // spawnedPet.
    Accompany(PetManager::currentPlayerPet);
    SelectFirst();
}

// Selects the pet or egg that was selected before, or else the first one of this hub's type.
void PetPreviewPanel::SelectFirst() {
    const Shared<PetData> pet = PetManager::selectedPet.As<PetData>();
    const Shared<EggData> egg = PetManager::selectedPet.As<EggData>();
    const std::vector<Shared<Record>> own = PetManager::GetPetInventoryItemsByTYpe(petType);
    // The earlier selection counts only if it is among this hub's own items, so a selected drone
    // does not turn up in the hub for animals.
    if (pet && Contains(own, Shared<Record>(pet))) return SetPet(pet);
    if (egg && Contains(own, Shared<Record>(egg))) return SetEgg(egg);
    if (const Shared<PetData> first = PetManager::GetFirstItemByType(petType)) return SetPet(first);
    // An egg comes up by itself only when there is no pet: the first entry is then taken as an
    // egg.
    if (!own.empty()) return SetEgg(own.front().As<EggData>());
    SetPet(nullptr);
}

void PetPreviewPanel::AddEvents() {
    // Added straight to the event of PetManager, so RemoveEvents has to take it off by hand.
    PetManager::EventDoneAction.Add(Call<&PetPreviewPanel::OnDoneAction>(this));
    Listen(PlayerManager::EVENT_INVENTORY_ITEM_UPDATE, Call<&PetPreviewPanel::EventInventoryItemUpdate>(this));
    Listen(SceneLoader::EVENT_LOAD_SCREEN, Call<&PetPreviewPanel::SendClothes>(this));
}

void PetPreviewPanel::RemoveEvents() {
    Parent::RemoveEvents();
    PetManager::EventDoneAction.Remove(Call<&PetPreviewPanel::OnDoneAction>(this));
}

void PetPreviewPanel::CallDestroy() {
    if (petData) petData->isIncubating = false;  // the realm may change while it comes out of its egg
    Audio::StopAll(WARM_LOOP);
    Audio::StopAll(HATCHING_LOOP);
    DestroyPetModel();
    Parent::CallDestroy();
}

void PetPreviewPanel::Show() {
    Parent::Show();
    // An egg whose time is up starts to crack here, without waiting for OnFinishIncubation.
    CheckIncubation();
    CheckIfNewDrone();
    if (!petData && !eggData) btnPet->Get<Toggle>()->Set(true);  // the tab of the pets says how to get one
}

// Shows what the HUD has selected. A selection of the other type comes from the shop's preview, and does not count here.
void PetPreviewPanel::Reload() {
    // Taken back here, since the other hub may have put its own method in.
    PetManager::OnDoPetAction = Call<&PetPreviewPanel::SelectPetAction>(this);
    const Shared<Record> shown = petData ? Shared<Record>(petData) : Shared<Record>(eggData);
    // With pet A shown and pet B of the same type selected in the HUD, this is true and
    // SelectFirst changes to B. With a pet of the other type selected it is false, and A is
    // selected again.
    const bool isOther = shown != PetManager::selectedPet && Contains(PetManager::GetPetInventoryItemsByTYpe(petType), PetManager::selectedPet);
    if (!shown || isOther) SelectFirst();
    else PetManager::SelectPet(shown);
    if (!petData) return;
    // SetAffection leaves its bar alone while the panel is hidden, so the present values are put
    // in again.
    SetAffection(petData->Affection / petData->Pet->maxAffection);
    SetEnergy(petData->Energy / petData->Pet->maxEnergy);
}

void PetPreviewPanel::Hide() {
    if (isEggCrackAnimating) return;
    if (petNamingPanel->isShow()) petNamingPanel->OnUIClickClosePanel();
    ToggleOffSubPanels();
    Audio::StopAll(WARM_LOOP);
    Parent::Hide();
}

void PetPreviewPanel::OnUIClickClose() {
    Parent::OnUIClickClose();
    Audio::Play("ui_exit");
}

// ---- The pet on show

// "SUPER_RARE" becomes "Super_rare".
static std::string UpperFirst(std::string_view p_text) { return Text(p_text.front(), ToLower(p_text.substr(1))); }

// Describes what the pet needs, or else its kind.
static std::string DescribeMood(const PetData& p_pet) {
    const bool isDrone = p_pet.Pet->petType == PetType::DRONE;
    // Exhaustion is tested before hunger, so it decides the text when both hold.
    if (p_pet.IsEnergyDepleted)
        return isDrone ? "Its battery is flat. Charge it, and it will wake up." : "It is worn out, and sleeps. Food gives it its energy back.";
    if (p_pet.isHungry()) return isDrone ? "It needs something to run on." : "It is hungry. Have you got something for it?";
    return p_pet.Pet->description;
}

void PetPreviewPanel::SetPet(const Shared<PetData>& p_pet) {
    // Without this the old pet would go on moving the bars of the new one. It also keeps the
    // handlers from being added twice when the same pet is set again, as EndOpening does.
    if (petData) {
        petData->OnUpdateAffection.Remove(Call<&PetPreviewPanel::SetAffection>(this));
        petData->OnUpdateEnergy.Remove(Call<&PetPreviewPanel::SetEnergy>(this));
    }
    // A record without its kind counts as no pet, so the other methods can read petData->Pet after
    // checking petData alone.
    petData = p_pet && p_pet->Pet ? p_pet : nullptr;
    eggData = nullptr;
    // While an egg cracks, the new pet is attached to it, so the egg has to outlast this call;
    // EndOpening destroys it.
    if (!isEggCrackAnimating) DestroyEgg();
    LoadPetModel(petData);
    SetName(petData ? petData->name : "");
    // Null ends here, with no model and the pet buttons off. SetEgg relies on this to clear the
    // pet before it puts its egg in.
    if (!petData) return ChangeButtonStates();
    const PetVO& kind = *petData->Pet;
    PetManager::SelectPet(petData);
    petData->OnUpdateAffection.Add(Call<&PetPreviewPanel::SetAffection>(this));
    petData->OnUpdateEnergy.Add(Call<&PetPreviewPanel::SetEnergy>(this));
    iconRarity->spriteName = "Rarity_" + UpperFirst(NameOf(kind.rarity));
    SetLevel(PetManager::ExpToLevel(petData->xp));
    if (!isEggCrackAnimating) DescribeKind();  // the kind of a hatching pet is still a secret
    // Set directly, because SetAffection would skip the bar while the panel is hidden.
    sliderAffection->value = petData->Affection / kind.maxAffection;
    // Needs the model that LoadPetModel has made: for an exhausted pet SetEnergy also starts the
    // sleep, and may send the pet home.
    SetEnergy(petData->Energy / kind.maxEnergy);
    ChangeButtonStates();
}

void PetPreviewPanel::DescribeKind() {
    lblKind->text = petData->Pet->displayName;
    lblDescription->text = DescribeMood(*petData);
}

// An empty name shows as "...". The marks come out because a label acts on tags, such as the
// <sprite=walk> in lblSpawn, and a pet's name must not do so.
void PetPreviewPanel::SetName(const std::string& p_name) { lblName->text = p_name.empty() ? "..." : WithoutMarks(p_name); }

void PetPreviewPanel::DestroyPetModel() {
    if (petModel) petModel->CallDestroy(true);
    petModel = nullptr;
}

void PetPreviewPanel::LoadPetModel(const Shared<PetData>& p_pet) {
    constexpr float ANIMAL_SCALE = 0.75f;
    constexpr Vector3 DRONE_POSITION{0, -0.16f, 0};
    DestroyPetModel();
    petModel = ModelPetController::LoadPet(p_pet);
    petContainer->SetActive(bool(petModel));
    if (!petModel) return;
    SceneObject& model = petModel->object();
    // The parent comes first, since the position, rotation and scale below are local to
    // petContainer.
    model.SetParent(petContainer, false);
    model.SetLocalPosition(petType == PetType::DRONE ? DRONE_POSITION : Vector3());
    model.SetLocalRotation({});
    model.SetLocalScale(Vector3::ONE * (petType == PetType::ANIMAL ? ANIMAL_SCALE : 1));
    petModel->ToggleModelPartsBasedOnLevel(PetManager::ExpToLevel(p_pet->xp));
    petModel->SwitchLayer(LayerHelper::LAYER_UI);
    if (petModel->animator) petModel->animator->Idle();
}

void PetPreviewPanel::ChangeExpression(PetEmote p_emote) {
    // SetPet keeps petData and the model in step, so a model means that petData can be read below.
    if (!petModel || !petModel->animator) return;
    // Any expression but Asleep also wakes the pet, unless its energy is depleted: then the
    // expression changes without a call to WakeUp.
    if (p_emote == PetEmote::Asleep) petModel->animator->Sleep();
    else if (!petData->IsEnergyDepleted) petModel->animator->WakeUp();
    // The preview keeps quiet while the same pet is out in the realm, and while the hub is hidden.
    petModel->animator->isSilent = isSpawned() || !isShow();
    petModel->animator->ChangeExpression(p_emote, &petModel->object());
}

// Lets the preview repeat what the pet does in the realm, or else show how the pet feels.
void PetPreviewPanel::PlayMood() {
    if (!petModel || !petModel->animator) return;
    if (isSpawned() && spawnedPet->isDoingAction && spawnedPet->selectedActionData) {
        const Shared<PetActionVO>& action = spawnedPet->selectedActionData->actionVO;
        petModel->animator->isSilent = true;
        // An action with another trigger type is not repeated; the preview is then just grounded.
        if (action->triggerType == AnimationTriggerType::boolean) petModel->animator->Command(action);
        return petModel->animator->ForceGrounded();
    }
    // Idle below must not reach a pet without energy, which is asleep.
    if (petData->IsEnergyDepleted) return;
    petModel->animator->Idle();
    // Written into the record because ChangeExpression() without an argument reads the emote
    // there. A pet that is out keeps the emote it has.
    if (!isSpawned() && petData->isHungry()) petData->petEmote = PetEmote::Hungry;
    ChangeExpression();
}

// The affection changes last, after everything that the pet does or eats. A pet that has reached the next level looks it at once.
void PetPreviewPanel::SetAffection(float p_part) {
    // The label serves as the memory of the last level. If it says "4" and the xp now give 5, the
    // block runs once; SetLevel then writes "5", and later calls skip it.
    if (const int level = PetManager::ExpToLevel(petData->xp); lblLevel->text != ToText(level)) {
        SetLevel(level);
        if (petModel) petModel->ToggleModelPartsBasedOnLevel(level);
        if (isSpawned() && spawnedPet->modelController) {
            spawnedPet->modelController->ToggleModelPartsBasedOnLevel(level);
            PetManager::worldHandlerPet()->UpdatePetData(petData, true);
        }
    }
    // The level above is kept up even while the hub is hidden, since it also changes the pet in
    // the realm. The bar and the description can wait.
    if (!isShow()) return;
    sliderAffection->value = p_part;
    if (!isEggCrackAnimating) DescribeKind();
}

// An exhausted pet goes home and sleeps, once it has ended its last trick, or a meal, which restores its energy. Until then this is called every
// second.
void PetPreviewPanel::SetEnergy(float p_part) {
    constexpr float AFTERWARDS = 2;  // seconds, in which the answer to a meal arrives
    sliderEnergy->value = p_part;
    // Each call during a trick or a meal moves the deadline on, and max keeps one that is already
    // later. If the last busy call comes at 10 seconds, awakeUntil becomes 12, and the first call
    // after that sends an exhausted pet home.
    if (isBusy()) awakeUntil = std::max(awakeUntil, Clock::timeIn(AFTERWARDS));
    // The deadline holds back only a pet that is out; at home an exhausted one falls asleep at
    // once.
    if (!petModel || !petModel->animator || !petData->isExhausted() || (isSpawned() && !Clock::isPast(awakeUntil))) return;
    if (isSpawned()) {
        // The pet leaves before ChangeExpression is called, which would keep the preview silent as
        // long as isSpawned() holds.
        OnDespawnPet();
        TellOfExhaustion();
    }
    // This method is called again and again, so the check keeps the sleep from starting anew each
    // time.
    if (petModel->animator->expression != PetEmote::Asleep) ChangeExpression(PetEmote::Asleep);
}

// Says how far the pet has recovered, so that a meal shows even when it is not enough.
void PetPreviewPanel::TellOfExhaustion() const {
    constexpr long WORTH_TELLING = 2;  // percent
    const auto percentOf = [](float p_part) { return std::lround(p_part * 100); };
    const bool isDrone = petType == PetType::DRONE;
    const long energy = percentOf(petData->Energy / petData->Pet->maxEnergy);
    // Compares rounded percents: a part of 0.014 becomes 1 and gets the general text below, while
    // 0.016 becomes 2 and is told as a number.
    if (energy >= WORTH_TELLING)
        return TellThatIt(
            Text(isDrone ? "is charged to " : "has energy again: ", energy, "%. It wakes up at ", percentOf(PetStats::RECOVERED), "%."));
    TellThatIt(isDrone ? "has a flat battery. Charge it, and it will wake up." : "is worn out, and sleeps. Food gives it its energy back.");
}

void PetPreviewPanel::TellThatIt(const std::string& p_state) const {
    // An unnamed pet goes by its kind. A given name loses its marks here as it does in SetName.
    StatusBanner::ShowNews(Text(petData->isUnnamed() ? petData->Pet->displayName : WithoutMarks(petData->name), " ", p_state));
}

// ---- Buttons

void PetPreviewPanel::EnableButton(const Ref<SceneObject>& p_button, bool p_on) {
    if (!p_button) return;
    p_button->Get<TouchArea>()->enabled = p_on;
    p_button->Get<Widget>()->alpha = p_on ? 1 : 0.5f;
}

void PetPreviewPanel::ToggleButtons(bool p_on) {
    for (const Ref<SceneObject>& button : {btnAction, btnFeeding, btnCustomization, btnTraining, btnSpawn}) EnableButton(button, p_on);
}

void PetPreviewPanel::ChangeButtonStates() {
    // An egg, a pet that still incubates, and the whole opening up to the naming count as having
    // no pet.
    const bool hasPet = petData && !petData->isIncubating && !isEggCrackAnimating;
    btnSpawn->SetActive(hasPet);
    btnRespawn->SetActive(isSpawned());
    ToggleButtons(hasPet);
    EnableButton(btnRename, hasPet);
    // Has to follow ToggleButtons, which sets btnSpawn by hasPet alone; this call adds the rule of
    // the room.
    EnableButton(btnSpawn, hasPet && WorldRoomManager::isAllowPet());
    // Stays usable without a pet, because its tab is the one that Show opens then.
    EnableButton(btnPet, !isEggCrackAnimating);
    lblSpawn->text = isSpawned() ? "GO HOME" : "<sprite=walk> LET'S GO";
}

void PetPreviewPanel::ShowPetView() {
    // Both records are asked, because SetPet clears eggData as soon as the egg is opened, while
    // the pet goes on incubating until the shell has cracked.
    const bool isHatching = eggData || (petData && petData->isIncubating);
    petViewer->SetActive(!isHatching);
    incubationPanel->SetActive(isHatching);
    timerIcon->SetActive(bool(eggData));
    for (const Ref<SceneObject>& container : {rarityContainer, petLevelContainer, petStatsContainer}) container->SetActive(petData && !isHatching);
}

// ---- Names

void PetPreviewPanel::AskForName(const std::string& p_title, const Callback<void()>& p_onDone) {
    petNamingPanel->SetTitleText(p_title);
    // Keeps its own hold on the pet, so that it can be compared with petData when the answer
    // comes.
    const auto onNamed = [this, pet = petData, p_onDone](const std::string& p_name) {
        Audio::Play("petsystem_petnaming_confirm");
        if (pet != petData) return;  // the player has closed the panel before the answer came, and chosen another pet or egg
        SetName(p_name);
        if (isSpawned()) PetManager::worldHandlerPet()->UpdatePetData(pet, true);
        p_onDone();
    };
    // During an opening the dialog has no close button: EndOpening, which clears
    // isEggCrackAnimating, runs when a name has been given.
    petNamingPanel->ShowButtonClose(!isEggCrackAnimating);
    petNamingPanel->Show(petData->player_pet_id, {this, onNamed});
}

// An animal is named when it hatches, unless the game has ended meanwhile.
void PetPreviewPanel::CheckIfNewDrone() {
    // Holds back during an opening, where OnEggCracked asks for the name itself.
    if (petData && petData->isUnnamed() && !isEggCrackAnimating)
        AskForName(petType == PetType::DRONE ? "Give your new Drone a name" : "Give your new Pet a name", nullptr);
}

void PetPreviewPanel::OnUIClickRename() {
    if (petData) AskForName(petType == PetType::DRONE ? "Change your Drone's name" : "Change your Pet's name", nullptr);
}

// ---- The pet in the realm

bool PetPreviewPanel::isSpawned() const { return spawnedPet && petData && spawnedPet->petData == petData; }

bool PetPreviewPanel::isBusy() const {
    // Looks at the pet in the realm, even if the hub shows another. An idle action does not count
    // as busy, but a meal does.
    return spawnedPet && ((spawnedPet->isDoingAction && !spawnedPet->IsDoingIdleAction()) || spawnedPet->isEating);
}

Ref<SceneObject> PetPreviewPanel::FindOwner() const {
    const Ref<WorldPlayerController> player = WorldController::worldPlayer();
    // Without a world player the object tagged "Player" stands in. It may be missing too, so the
    // caller has to check the result.
    return player ? &player->object() : SceneObject::FindTagged("Player").Get();
}

void PetPreviewPanel::OnSpawnPet() {
    Audio::Play("petsystem_clickspawn");
    if (!petData) return;
    // Only taking the pet out is refused; one that is already out can still be put away. The panel
    // stays open after the refusal.
    if (!isSpawned() && petData->isExhausted()) return TellOfExhaustion();
    // ForceSpawnPet works as a switch, and so handles putting away for both types. Taking out a
    // drone goes past it, for a sound of its own.
    if (isSpawned() || petType == PetType::ANIMAL) {
        ForceSpawnPet();
    } else {
        Audio::Play("drone_happy");
        Spawn();
    }
    OnUIClickClose();
}

void PetPreviewPanel::ForceSpawnPet() {
    if (!petData) return;
    if (isSpawned()) {
        Audio::Play("petsystem_pet_hide");
        return OnDespawnPet();
    }
    Audio::Play("petsystem_pet_spawn");
    if (petType == PetType::ANIMAL) Audio::Play("petsystem_pet_greet");
    Spawn();
}

void PetPreviewPanel::Spawn() {
    // Comes first, so that a pet already out is removed before spawnedPet is overwritten.
    OnDespawnPet();
    if (const Ref<WorldHandlerPet> handler = PetManager::worldHandlerPet()) Accompany(handler->TakeOut(petData));
    // Empty when there is no handler, or when TakeOut gave no pet. OnDespawnPet has already set
    // the buttons for that.
    if (!spawnedPet) return;
    ChangeButtonStates();
    NarrativeManager::Instance().CheckAndShowInstructionVideo(VideoConfig::HELP_DRONERACE);
}

// Connects the preview with the pet in the realm, whose expressions it then shows.
void PetPreviewPanel::Accompany(const Ref<PetController>& p_pet) {
    // Stored even when null, which lets go of the former pet. The callbacks below ask isSpawned()
    // when they fire, since another pet may be on show by then.
    spawnedPet = p_pet;
    if (!spawnedPet) return;
    spawnedPet->OnChangeEmote = {this, [this](PetEmote p_emote) {
                                     if (isSpawned()) ChangeExpression(p_emote);  // the hub may show one that has just hatched
                                 }};
    spawnedPet->OnStartMoving = {this, [this] {
                                     if (isSpawned() && petModel && petModel->animator) petModel->animator->WakeUp();
                                 }};
}

void PetPreviewPanel::OnDespawnPet() {
    if (spawnedPet) {
        spawnedPet->CancelCommand();  // it does not go on sleeping at home
        spawnedPet->CallDestroy();
    }
    // Cleared before the buttons are set, as they read isSpawned(): the text changes from "GO
    // HOME" back to "LET'S GO".
    spawnedPet = nullptr;
    ChangeButtonStates();
}

void PetPreviewPanel::OnRespawnPet() {
    constexpr Vector3 BESIDE_OWNER{1, 0.5f, 1};
    const Ref<SceneObject> owner = FindOwner();
    if (!spawnedPet || !owner) return;
    spawnedPet->CancelCommand();
    spawnedPet->object().SetPosition(WorldHandlerPet::FindPlaceBeside(*owner, BESIDE_OWNER));
    // Comes after the move, so the model shows at its new place.
    spawnedPet->ShowModel();
}

// ---- Other panels

void PetPreviewPanel::OnGoToPetStore() {
    if (isEggCrackAnimating) return;
    // GeneratePanel reads this, so the hub that opens next is of the same type.
    currentPetType = petType;
    Hide();
    EventManager::DispatchEvent(WorldUIEventId::SHOW_SHOP, PanelState::PET_SHOP);
    Audio::Play("petsystem_feed_buyfood");
}

void PetPreviewPanel::TogglePetUI() {
    Audio::Play("petsystem_pet_hide");
    if (isEggCrackAnimating) return;
    // Set before the event goes out, because GeneratePanel builds the other hub from it.
    currentPetType = petType == PetType::DRONE ? PetType::ANIMAL : PetType::DRONE;
    OnDespawnPet();
    EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_PETS, OTHER_HUB);
}

void PetPreviewPanel::OnUIClick_PlayGenericSelectSFX() { Audio::Play("dari_menu_select"); }
void PetPreviewPanel::OnUIClick_PlayMainTabSelectSFX() { Audio::Play("ui_selectmaintabs"); }

}  // namespace game
