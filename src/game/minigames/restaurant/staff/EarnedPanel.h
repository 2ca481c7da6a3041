#pragma once

#include <string>

#include "engine/ui/Controls.h"
#include "game/Engine.h"

namespace game::restaurant {

// The pay cheque, which counts up to what the player has earned and stays until it is banked.
class EarnedPanel : public Component {
    EXPOSE(EarnedPanel, Component, paycheck, CountFPS, Duration, NumberFormat, BankItBtn)
public:
    Ref<Label> paycheck;
    int CountFPS = 30;   // steps a second
    float Duration = 1;  // seconds
    std::string NumberFormat = "#,##0";

    Callback<void()> EventBanked;

    int Value() const { return value; }
    void SetValue(int p_payCheck);
    void UpdateText(int p_newValue);  // counts up or down to the new value, but does not store it
    void BankItBtn();

private:
    Routine CountText(int p_from, int p_to);

    int value = 0;
};

}  // namespace game::restaurant
