/*
 * Shows orders with pictures of their food and a bar for the time left. The timers turn the
 * server's end time into local time once, in StartTimer, and from then on work out the elapsed
 * fraction in each frame. ShowTime and OnTimeUp are the points where a display adds its own
 * behaviour, and a timer destroys its object once the time is up.
 */
#include "game/minigames/restaurant/orders/OrderDisplays.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "game/core/DbLog.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/net/SFSManager.h"
#include "game/ui/ItemPictures.h"

namespace game::restaurant {

REGISTER(OrderHand)
REGISTER(DishPictures)
REGISTER(OrderMenuUIHandler)
REGISTER(OrderTimer)
REGISTER(OrderItem)
REGISTER(OrderWaiting)

void OrderHand::OnFrame() { object().Get<Collider>()->enabled = gameController->MayGreet(userName); }

void DishPictures::Show(const std::vector<Shared<KitchenVO>>& p_things) {
    object().DestroyChildren();
    // A thing gets a picture only where it first occurs, so A, B, A shows A and B. The search
    // covers just the entries before the current one.
    for (auto thing = p_things.begin(); thing != p_things.end(); ++thing)
        if (std::find(p_things.begin(), thing, *thing) == thing) {
            const Ref<ItemPicture> added = Templates::Instantiate<ItemPicture>(picture, object());
            added->object().SetLayer(object().layer, SceneObject::Below::ALL);
            added->ShowModel((*thing)->sprite, PICTURE_ANGLE);
        }
}

void DishPictures::Show(const FoodMenuController& p_menu, const std::vector<std::string>& p_dishes) {
    std::vector<Shared<KitchenVO>> things;
    // Names that the menu does not know are left out without a picture.
    for (const std::string& dish : p_dishes)
        if (const Shared<KitchenVO> found = p_menu.Find(dish)) things.push_back(found);
    Show(things);
}

void OrderTimer::StartTimer(const Shared<OrderVO>& p_orderVO, std::int64_t p_endTime) {
    orderVO = p_orderVO;
    // The wait is capped at WaitingTimer: with 180 seconds, an end that seems 200 seconds away
    // becomes 180. The bar thus cannot start below zero when the clocks differ.
    endTime = std::min(SFSManager::ToLocalTime(p_endTime), Clock::realTime() + orderVO->WaitingTimer);
    ShowTime(fraction());
}

// Runs from 0 at the start to 1 at the end: with 45 of 180 seconds left, it is 0.75.
float OrderTimer::fraction() const { return 1 - (endTime - Clock::realTime()) / orderVO->WaitingTimer; }

void OrderTimer::ShowTime(float p_fraction) {
    fillbar->fill = std::clamp(p_fraction, 0.f, 1.f);
    fillbar->color = isEarly() ? green : p_fraction <= 0.75f ? orange : red;
}

void OrderTimer::OnFrame() {
    ShowTime(fraction());
    if (fraction() <= 1) return;
    // Called while the object still exists, since OrderWaiting plays its sound there.
    OnTimeUp();
    object().Destroy();
}

void OrderItem::SetOrderItem(const FoodMenuController& p_menu, const OrderData& p_order, const Shared<OrderVO>& p_orderVO) {
    orderBy = p_order.p_username;
    orderName = p_order.orderName;
    number->text = ToText(p_order.tableNo);
    StartTimer(p_orderVO, p_order.orderTime);
    foodHolder->Show(p_menu, {orderName});
    // For something served as it is, the list is empty, and this merely removes the old pictures.
    ingredientsGroupHolder->Show(p_menu.GetIngredients(orderName));
}

void OrderWaiting::SetWaitingOrder(int p_number, std::int64_t p_endTime, const Shared<OrderVO>& p_orderVO) {
    tableNo->text = ToText(p_number);
    StartTimer(p_orderVO, p_endTime);
    const double localTime = SFSManager::ToLocalTime(p_endTime), left = localTime - Clock::realTime(), longest = orderVO->WaitingTimer;
    DbLog::LogWarning(Text(p_endTime, " ", localTime, " ", left, " ", longest, " ", longest - left));
}

void OrderWaiting::ShowTime(float p_fraction) {
    OrderTimer::ShowTime(p_fraction);
    // Reads orderVO, which StartTimer sets before its first call of ShowTime. With 180 seconds,
    // the background changes when fewer than 45 are left.
    imageBG->spriteName = p_fraction > 0.75f ? orderVO->FailedImageBG : orderVO->SuccessImageBG;
}

void OrderWaiting::OnTimeUp() {
    // OnFrame destroys this object right after the call, so the sound is detached to outlast it.
    // Play may return null, and then only the event is raised.
    if (const Ref<Sound> sound = Audio::Play(timeUpSound, &object())) sound->Detach();
    EventTimeUp();
}

}  // namespace game::restaurant
