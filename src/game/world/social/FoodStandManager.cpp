#include "game/world/social/FoodStandManager.h"

#include <algorithm>
#include <deque>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/ui/Layout.h"
#include "game/core/DbLog.h"
#include "game/core/WorldEventId.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/ui/ItemPictures.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/ui/ScreenWorld.h"

namespace game {

REGISTER(FoodStandItem)
REGISTER(FoodStandManager)

// The purchases that the server has not answered yet, oldest first. The player may be at another stand or in another realm by the time of the answer,
// so they outlive the stands.
struct FoodPurchase {
    Ref<FoodStandManager> stand;
    Shared<FoodVO> food;
};
static auto& unanswered = *new std::deque<FoodPurchase>;
static auto& answerListeners = *new EventListeners;

void FoodStandItem::Setup(const Shared<FoodVO>& p_food) {
    foodVO = p_food;
    displayName->text = p_food->displayName;
    price->text = ToText(p_food->shopInfo.price);
    image->texture = ItemPictures::Of(*p_food);
}

void FoodStandManager::OnStart() {
    const std::size_t rows = std::min(foodStandItem.size(), static_cast<std::size_t>(maxMenuCount));
    if (menuList.size() > rows) throw DataError(Text("a menu of ", menuList.size(), " foods has only ", rows, " rows"));
    menuContainer->SetActive(false);
    npc->object().name = Text("NPC_", NameOf(stallType));
    listeners.Add(WorldEventId::SOCIAL_CATCH, Call<&FoodStandManager::EventCatch>(this));
}

// ---- Entering and leaving

void FoodStandManager::OnAvatarEnter(WorldPlayerController&) {
    constexpr float MENU_DELAY = 0.3f;  // seconds
    Say("Hi!");
    npc->AnimateCharacterWave();
    CallLater(MENU_DELAY, Call<&FoodStandManager::ShowMenu>(this));
}

void FoodStandManager::OnAvatarExit(WorldPlayerController&) {
    Say("Thanks!");
    CloseMenu();
}

// The menu would cover the hints of a game of catch, and the button that ends it.
void FoodStandManager::EventCatch(bool p_isPlaying) {
    if (p_isPlaying) CloseMenu();
}

void FoodStandManager::Say(const std::string& p_message) const {
    npc->ShowNPCMessage(p_message);
    Audio::Play("cart_dialogueappear");
}

// Whether the vendor is to the right of the middle of the screen, where the player stands.
bool FoodStandManager::isVendorRight() const {
    const Ref<Camera> camera = Camera::Main();
    return camera && camera->WorldToViewport(npc->object().position()).x > 0.5f;
}

// The menu opens on the side away from the vendor, whose speech bubble it would cover. Its rows are filled only now, so that entering the realm
// renders no thumbnails.
void FoodStandManager::ShowMenu() {
    constexpr float FARTHEST = 440, EDGE = 390;  // from the middle; from the side, whose upper corner has the minimap
    const float offset = std::min(FARTHEST, screenSize().x / 2 - EDGE);
    menuContainer->SetParent(&ScreenWorld::extras());
    menuContainer->SetLocalPlace({isVendorRight() ? -offset : offset, 0, 0}, {}, Vector3::ONE);
    for (std::size_t i = 0; i < foodStandItem.size(); ++i) {
        const bool hasFood = std::cmp_less(i, maxMenuCount) && i < menuList.size();
        foodStandItem[i]->object().SetActive(hasFood);
        foodStandItem[i]->OnSelectThis = Call<&FoodStandManager::SelectFood>(this);
        if (hasFood) foodStandItem[i]->Setup(menuList[i]);
    }
    menuContainer->SetActive(true);
    openMenu = menuContainer;
    Audio::Play("cart_menuappear");
}

void FoodStandManager::CloseMenu() {
    CancelCalls();
    menuContainer->SetActive(false);
    if (confirmation) confirmation->Close();
}

// ---- Buying

// A second choice changes the open confirmation.
void FoodStandManager::SelectFood(const Shared<FoodVO>& p_food) {
    if (orderedFoodVO) return;
    currentFoodVO = p_food;
    Audio::Play("cart_ui_select");
    const float cost = p_food->shopInfo.price;
    if (confirmation) return confirmation->ShowPrice(cost);
    confirmation = ConfirmationPanel::ShowConfirmationShop(Call<&FoodStandManager::Purchase>(this), nullptr, cost, "");
    confirmation->EventOnClose = Call<&FoodStandManager::EndOrder>(this);
    confirmation->object().SetParent(&ScreenWorld::extras());  // behind the map and other windows
    confirmation->object().SetLocalPosition({});
}

void FoodStandManager::Purchase() {
    if (!currentFoodVO) return;
    orderedFoodVO = currentFoodVO;
    if (unanswered.empty()) answerListeners.Add(AnswerTo(SFSCommand::PLAYER_USE_COIN), Call<&FoodStandManager::EventPaid>());
    unanswered.push_back({this, currentFoodVO});
    SFSManager::handlerExtension().SendUseCoin(static_cast<int>(orderedFoodVO->shopInfo.price));
}

void FoodStandManager::EndOrder() {
    currentFoodVO = nullptr;
    confirmation = nullptr;
    Audio::Play("cart_ui_select");
}

// The server answers in the order of the requests.
void FoodStandManager::EventPaid(const Table&, const std::string& p_error) {
    const auto [stand, food] = unanswered.front();
    unanswered.pop_front();
    if (unanswered.empty()) answerListeners.Clear();
    const bool isPaid = p_error.empty();
    const bool isInHand = isPaid && WorldHandlerPlayer::GiveFood(*food);
    if (!stand) return;
    stand->orderedFoodVO = nullptr;
    if (!isPaid) return stand->Say("Sorry, you don't have enough coins.");
    DbLog::Log(Text("YOU BOUGHT ", NameOf(stand->stallType), "_", food->displayName, "!"));
    stand->Say(isInHand ? "Enjoy! Tap your avatar to eat or drink it." : WorldHandlerPlayer::HANDS_ARE_FULL);
    Audio::Play("cart_confirmorder");
    Audio::Play("cart_customer_deductcoins", {.delay = 0.3f});
    Audio::Play("cart_receivegoods", {.delay = 0.6f});
}

}  // namespace game
