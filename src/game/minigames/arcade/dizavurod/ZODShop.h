#pragma once

#include <string>

#include "engine/ui/Controls.h"
#include "game/minigames/arcade/common/Carousel.h"
#include "game/minigames/arcade/dizavurod/ZODPlayer.h"

namespace game::arcade::dizavurod {

// How good a robot is at something, beside the best one.
struct StatisticBar {
    EXPOSE(StatisticBar, void, full, text)
public:
    Ref<ProgressBar> full;
    Ref<Label> text;
};

// The robots for the next round, with what they can do. The one that was looked at last is chosen, if the player owns it.
class ZODShop : public Carousel {
    EXPOSE(ZODShop, Carousel, moneySign, rotateSpeed, health, damage, rotateSpeedMax, healthMax, damageMax, changeItemButton, selectItemButton, Hide,
           SelectItem)
public:
    std::string moneySign = "$";
    StatisticBar rotateSpeed, health, damage;
    float rotateSpeedMax = 0, healthMax = 0, damageMax = 0;  // what fills the bars; 0: the best robot does
    std::string changeItemButton = "Horizontal", selectItemButton = "Submit";

    Ref<ZODPlayer> currentPlayer() const { return Selected()->object().Get<ZODPlayer>(); }  // a template
    void Show() { object().SetActive(true); }
    void Hide() { object().SetActive(false); }
    void SelectItem();  // buys it first

    void OnCreate() override;
    void OnFrame() override;

protected:
    void ShowFront() override;

private:
    template <class Value> void ShowStatistic(const StatisticBar& p_bar, float p_most, const Value& p_valueOf) const;

    int pushed = 0;  // where the keys or the stick have last been
};

}  // namespace game::arcade::dizavurod
