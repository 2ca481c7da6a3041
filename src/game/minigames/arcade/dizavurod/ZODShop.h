#pragma once

#include <string>

#include "engine/ui/Controls.h"
#include "game/minigames/arcade/common/Carousel.h"
#include "game/minigames/arcade/dizavurod/ZODPlayer.h"

namespace game::arcade::dizavurod {

// Compares a property of a robot with that of the best one.
struct StatisticBar {
    EXPOSE(StatisticBar, void, full, text)
public:
    Ref<ProgressBar> full;
    Ref<Label> text;
};

// The choice of a robot for the next round, with the properties of each. The robot that was shown last is chosen if the player owns it.
class ZODShop : public Carousel {
    EXPOSE(ZODShop, Carousel, moneySign, rotateSpeed, health, damage, rotateSpeedMax, healthMax, damageMax, changeItemButton, selectItemButton, Hide,
           SelectItem)
public:
    static constexpr int ORDER = 1;  // after the game, which would take the key that chooses a robot for one of its own

    std::string moneySign = "$";
    StatisticBar rotateSpeed, health, damage;
    float rotateSpeedMax = 0, healthMax = 0, damageMax = 0;  // the values that fill the bars; with 0, the value of the best robot
    std::string changeItemButton = "Horizontal", selectItemButton = "Submit";

    ZODShop() {
        Parent::rotateSpeed = 100;
        lockColor = {0.3f, 0.33f, 0.45f};
        isTurningTogether = true;
    }
    Ref<ZODPlayer> currentPlayer() const { return Selected()->object().Get<ZODPlayer>(); }  // the template
    void Show() { object().SetActive(true); }
    void Hide() { object().SetActive(false); }
    void SelectItem();  // chooses the front item, or buys it if it is locked

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;

protected:
    void ShowFront() override;

private:
    template <class Value> void ShowStatistic(const StatisticBar& p_bar, float p_most, const Value& p_valueOf) const;

    int pushed = 0;  // the last direction of the keys or the stick
};

}  // namespace game::arcade::dizavurod
