#pragma once

#include "game/minigames/restaurant/kitchen/HeatingSlot.h"

namespace game::restaurant {

struct ItemActionDAO;

// A pot, which hides the portion that cooks in it. A tap takes it out.
class PotSlot : public HeatingSlot {
    EXPOSE(PotSlot, HeatingSlot)
public:
    static constexpr float REACH = 4;

    void Tap(const Vector3& p_at) override;
    void GiveFoodTo(ItemActionDAO& p_action);

protected:
    virtual void SendTakeOut(const Vector3& p_at) = 0;
};

class RicePotSlot : public PotSlot {
    EXPOSE(RicePotSlot, PotSlot)
public:
    static constexpr const char* NAME = "PotRice";

    void OnCreate() override;
    void AddToRicePot();  // the local player has poured rice into it

protected:
    StateNames stateNames() const override { return {"ricePotState", "RiceObjectId"}; }
    void SendTakeOut(const Vector3& p_at) override;
    void SendBurningOff() override;
};

class NoodlePotSlot : public PotSlot {
    EXPOSE(NoodlePotSlot, PotSlot)
public:
    static constexpr const char* NAME = "PotNoodles";

    void OnCreate() override;
    bool CanTake(const KitchenItem& p_item) const override;  // raw noodles
    void Take(KitchenItem& p_item) override;

protected:
    StateNames stateNames() const override { return {"noodlePotState", "NoodlesObjectId"}; }
    void SendTakeOut(const Vector3& p_at) override;
    void SendBurningOff() override;
};

// A portion of noodles: raw from the mixer, cooked in the pot, and then put into a bowl.
class NoodleItem : public HeatedItem {
    EXPOSE(NoodleItem, HeatedItem)
public:
    static constexpr const char* TEMPLATE = "Games/Restaurant/Items/Noodles";

    std::string mixName() const override { return isCooked && !isBurned ? "Noodles" : ""; }
    const char* listKey() const override;
    std::string ToRecord() const override;
};

}  // namespace game::restaurant
