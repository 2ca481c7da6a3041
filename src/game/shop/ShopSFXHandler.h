#pragma once

#include <string_view>
#include <vector>

#include "game/data/ShopManager.h"

namespace game {

// The sounds of the coin shop: one for each type of item, and fixed ones that buttons call by name.
class ShopSFXHandler : public Component {
    EXPOSE(ShopSFXHandler, Component, PlaySFXSelect, PlaySFXToggle, PlaySFXTransition, PlaySFXFeature, PlaySFXStoreBuy, PlaySFXDialog,
           PlaySFXStoreNominate, PlaySFXStoreNotify, PlaySFXStoreExit, PlaySFXPositive, PlaySFXNegative)
public:
    using Variants = std::vector<int>;  // the numbers of a sound's variants, one of which is played

    void PlaySelectItemAudio(const ItemShopData& p_entry);
    void PlaySFXClothes(const Variants& p_ids) { PlayOneOf("oru_store_selectclothes_", p_ids); }
    void PlaySFXDroneUpdrade(const Variants& p_ids) { PlayOneOf("oru_store_selectdroneupgrades_", p_ids); }
    void PlaySFXSelect();

    // These sounds are not played again while they are still playing.
    void PlaySFXToggle() { PlayOnce("oru_store_toggle"); }
    void PlaySFXTransition() { PlayOnce("oru_store_transitionviewscreen"); }
    void PlaySFXFeature() { PlayOnce("oru_store_selectfeatureditems"); }
    void PlaySFXStoreBuy();
    void PlaySFXDialog() { PlayOnce("oru_dialogueappear"); }
    void PlaySFXStoreNominate() { PlayOnce("oru_store_nominatefriend"); }
    void PlaySFXStoreNotify() { PlayOnce("oru_store_notifyfriend"); }
    void PlaySFXStoreExit() { PlayOnce("oru_store_exit"); }
    void PlaySFXPositive() { PlayOnce("oru_dialogue_selectpositive"); }
    void PlaySFXNegative() { PlayOnce("oru_dialogue_selectnegative"); }

private:
    static void PlayOnce(std::string_view p_sound);
    static void PlayOneOf(std::string_view p_sound, const Variants& p_ids);
};

}  // namespace game
