/*
 * Adds keys, prices and comparison bars to the carousel of robots. OnFrame turns the input into
 * steps or a selection, and ShowFront stores an owned front robot as the choice and refreshes the
 * labels and bars. Selecting also hides the shop, through EventSelect.
 */
#include "game/minigames/arcade/dizavurod/ZODShop.h"

#include "engine/input/Input.h"
#include "engine/object/Register.h"

namespace game::arcade::dizavurod {

REGISTER(StatisticBar)
REGISTER(ZODShop)

void ZODShop::OnCreate() {
    Parent::OnCreate();
    EventSelect.Add(Call<&ZODShop::Hide>(this));
}

void ZODShop::OnEnable() {
    ReturnToChoice();
    Parent::OnEnable();
}

void ZODShop::OnFrame() {
    const float axis = Input::RawAxis(changeItemButton);
    const int push = axis > 0 ? 1 : axis < 0 ? -1 : 0;
    // Only a change of direction moves the carousel, so a stick held to the right gives one step.
    // Returning to the middle is stored too, which allows the next step.
    if (std::exchange(pushed, push) != push && push != 0) ChangeItem(push);
    if (Input::IsDown(selectItemButton)) SelectItem();
    Parent::OnFrame();
}

void ZODShop::SelectItem() {
    if (isFrontUnlocked()) OnUIClickSelect();
    else OnUIClickUnlock();
}

void ZODShop::ShowFront() {
    Parent::ShowFront();
    // Browsing past a locked robot keeps the previous choice.
    if (isFrontUnlocked()) choice().Set(front());
    totalCoins->text += moneySign;
    priceText->text += moneySign;
    priceText->object().parent()->SetActive(!isFrontUnlocked());
    ShowStatistic(rotateSpeed, rotateSpeedMax, [](const ZODPlayer& p_robot) { return p_robot.rotateSpeed; });
    ShowStatistic(health, healthMax, [](const ZODPlayer& p_robot) { return static_cast<float>(p_robot.health); });
    ShowStatistic(damage, damageMax, [](const ZODPlayer& p_robot) { return static_cast<float>(p_robot.shotObject->shotDamage); });
}

template <class Value> void ZODShop::ShowStatistic(const StatisticBar& p_bar, float p_most, const Value& p_valueOf) const {
    const auto valueOf = [&](const Ref<CarouselItem>& p_item) { return p_valueOf(*p_item->object().Get<ZODPlayer>()); };
    float most = p_most;
    // Without a given maximum the best robot fills the bar: with values 5 and 10, the bars show
    // 0.5 and 1.
    if (most == 0)
        for (const Ref<CarouselItem>& robot : templates) most = std::max(most, valueOf(robot));
    const float value = valueOf(templates[static_cast<std::size_t>(front())]);
    p_bar.full->value = value / most;
    p_bar.text->text = ToText(value);
}

}  // namespace game::arcade::dizavurod
