/*
 * Maps the category and subcategory of a shop item to a sound and plays it. PlaySelectItemAudio
 * takes the first matching row of a table; if the row lists variants, PlayOneOf appends one of
 * their numbers to the name, otherwise the name is played as it is. The fixed sounds of the shop
 * bypass the table, and those that go through PlayOnce are left alone while they still play.
 */
#include "game/shop/ShopSFXHandler.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(ShopSFXHandler)

// The sound of some types of items.
struct WareSound {
    ShopCategory category;
    std::vector<ShopSubCategory> subCategories;  // empty: all that no earlier row names
    std::string_view sound;
    ShopSFXHandler::Variants variants = {};  // empty: the name of the sound has no number
};

// The order of the rows matters, because the search stops at the first match. A row without
// subcategories has to follow the other rows of its category: if {DRONE, {}} came first, stickers
// and weapons for drones would play an upgrade sound.
static const std::vector<WareSound>& WareSounds() {
    using enum ShopCategory;
    using enum ShopSubCategory;
    // The rows keep views of these characters, not copies, so the names have to live as long as
    // the table; string literals do.
    static constexpr std::string_view CLOTHES = "oru_store_selectclothes_", UPGRADES = "oru_store_selectdroneupgrades_";
    static const std::vector<WareSound> SOUNDS{
        {REALM, {Games}, "oru_store_selectgames"},
        {REALM, {Expansions, Terraforming, Farming}, "oru_store_selectrealm"},

        {LOADOUT, {Weapons}, "oru_store_selectweapons"},
        {LOADOUT, {Suits, Gadgets, Accessories}, CLOTHES, {6, 7}},

        {DRONE, {Stickers}, "oru_store_selectstickers"},
        {DRONE, {Weapons}, "oru_store_selectweapons"},
        {DRONE, {}, UPGRADES, {1, 2, 3, 4, 5, 6, 7, 8}},

        {HOUSE, {Weapons}, "oru_store_selectweapons"},
        {HOUSE, {Upgrades}, "oru_store_selectupgrades"},
        {HOUSE, {Stickers}, "oru_store_selectstickers"},
        {HOUSE, {Furniture}, CLOTHES, {6, 7}},
        {HOUSE, {}, "oru_store_selectskins"},

        {BUILDER, {Action, Actions}, "oru_store_selectactionblocks"},
        {BUILDER, {Machines}, "oru_store_selectmachineblocks"},
        {BUILDER, {Habitat}, "oru_store_selecthome"},
        {BUILDER, {Textures}, "oru_store_selecttextures"},
        {BUILDER, {BuildingBlocks}, "oru_store_selectblocks"},

        {CRAFTING, {Gadgets}, "oru_store_selectgadgets"},
        {CRAFTING, {General}, "oru_store_selectgeneralcrafting"},
        {CRAFTING, {Robots}, "oru_store_selectrobots"},
        {CRAFTING, {Food}, "oru_store_selectfood"},

        {AVATAR, {Suits, Bottoms}, CLOTHES, {4, 5}},
        {AVATAR, {Accessories}, CLOTHES, {6, 7}},
        {AVATAR, {Tops}, CLOTHES, {1, 2, 3}},
        {AVATAR, {Boots}, CLOTHES, {3, 4}},
        {AVATAR, {Outfit}, CLOTHES, {1, 2, 3, 4, 5}},
        {AVATAR, {Skins}, "oru_store_selectskins"},
        {AVATAR, {Food}, "oru_store_selectfood"},
        {AVATAR, {Hair}, "oru_store_selecthair"},
        {AVATAR, {Headgear}, "oru_store_selectheadset"},

        {MUSIC, {Accessories}, "oru_store_selectaccessories"},
        {MUSIC, {Guitars}, "oru_store_selectguitars"},
        {MUSIC, {Keys}, "oru_store_selectkeys"},
        {MUSIC, {Drums}, "oru_store_selectdrums"},
        {MUSIC, {Songs}, "oru_store_selectsongs"},

        {ESPORTS, {}, CLOTHES, {6, 7}},

        {PETS, {Accessories, Furniture}, CLOTHES, {6, 7}},
        {PETS, {Outfit}, CLOTHES, {1, 2, 3, 4, 5}},
        {PETS, {Food}, "oru_store_selectfood"},
        {PETS, {Headgear, Toys}, "oru_store_selectheadset"},
    };
    return SOUNDS;
}

void ShopSFXHandler::PlaySelectItemAudio(const ItemShopData& p_entry) {
    const ShopInfo& info = p_entry.shopInfo();
    if (info.category == ShopCategory::PETS) Audio::Play("oru_store_selectheadset");
    const auto sound = std::ranges::find_if(WareSounds(), [&](const WareSound& p_sound) {
        return p_sound.category == info.category && (p_sound.subCategories.empty() || Contains(p_sound.subCategories, info.subCategory));
    });
    // An item without a row, such as REALM with Weapons, gets no sound from the table.
    if (sound == WareSounds().end()) return;
    if (sound->variants.empty()) Audio::Play(sound->sound);
    else PlayOneOf(sound->sound, sound->variants);
}

// Joins the name and a random number: for the tops of an avatar, oru_store_selectclothes_ and {1,
// 2, 3} may give oru_store_selectclothes_2.
void ShopSFXHandler::PlayOneOf(std::string_view p_sound, const Variants& p_ids) { Audio::Play(Text(p_sound, Random::Of(p_ids))); }

void ShopSFXHandler::PlayOnce(std::string_view p_sound) {
    if (!Audio::IsPlaying(p_sound)) Audio::Play(p_sound);
}

// Unlike the PlayOnce sounds, this one is started on each call, even while an earlier one still
// plays.
void ShopSFXHandler::PlaySFXSelect() { Audio::Play("oru_store_selectcategory"); }

void ShopSFXHandler::PlaySFXStoreBuy() {
    PlayOnce("oru_store_buy");
    PlaySFXDialog();
}

}  // namespace game
