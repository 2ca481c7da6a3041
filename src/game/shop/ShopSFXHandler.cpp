#include "game/shop/ShopSFXHandler.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(ShopSFXHandler)

// Which sound a kind of ware has.
struct WareSound {
    ShopCategory category;
    ShopSubCategory subCategory;
    std::string_view sound;
    ShopSFXHandler::Variants variants = {};  // none: the sound has no number
};

static constexpr std::string_view CLOTHES = "oru_store_selectclothes_", UPGRADES = "oru_store_selectdroneupgrades_";
static constexpr ShopSubCategory ANY_OTHER = ShopSubCategory::None;

static constexpr WareSound WARE_SOUNDS[] = {
    {ShopCategory::REALM, ShopSubCategory::Games, "oru_store_selectgames"},
    {ShopCategory::REALM, ShopSubCategory::Expansions, "oru_store_selectrealm"},
    {ShopCategory::REALM, ShopSubCategory::Terraforming, "oru_store_selectrealm"},
    {ShopCategory::REALM, ShopSubCategory::Farming, "oru_store_selectrealm"},

    {ShopCategory::LOADOUT, ShopSubCategory::Weapons, "oru_store_selectweapons"},
    {ShopCategory::LOADOUT, ShopSubCategory::Suits, CLOTHES, {6, 7}},
    {ShopCategory::LOADOUT, ShopSubCategory::Gadgets, CLOTHES, {6, 7}},
    {ShopCategory::LOADOUT, ShopSubCategory::Accessories, CLOTHES, {6, 7}},

    {ShopCategory::DRONE, ShopSubCategory::Stickers, "oru_store_selectstickers"},
    {ShopCategory::DRONE, ShopSubCategory::Weapons, "oru_store_selectweapons"},
    {ShopCategory::DRONE, ANY_OTHER, UPGRADES, {1, 8}},

    {ShopCategory::HOUSE, ShopSubCategory::Weapons, "oru_store_selectweapons"},
    {ShopCategory::HOUSE, ShopSubCategory::Upgrades, "oru_store_selectupgrades"},
    {ShopCategory::HOUSE, ShopSubCategory::Stickers, "oru_store_selectstickers"},
    {ShopCategory::HOUSE, ShopSubCategory::Furniture, CLOTHES, {6, 7}},
    {ShopCategory::HOUSE, ANY_OTHER, "oru_store_selectskins"},

    {ShopCategory::BUILDER, ShopSubCategory::Action, "oru_store_selectactionblocks"},
    {ShopCategory::BUILDER, ShopSubCategory::Actions, "oru_store_selectactionblocks"},
    {ShopCategory::BUILDER, ShopSubCategory::Machines, "oru_store_selectmachineblocks"},
    {ShopCategory::BUILDER, ShopSubCategory::Habitat, "oru_store_selecthome"},
    {ShopCategory::BUILDER, ShopSubCategory::Textures, "oru_store_selecttextures"},
    {ShopCategory::BUILDER, ShopSubCategory::BuildingBlocks, "oru_store_selectblocks"},

    {ShopCategory::CRAFTING, ShopSubCategory::Gadgets, "oru_store_selectgadgets"},
    {ShopCategory::CRAFTING, ShopSubCategory::General, "oru_store_selectgeneralcrafting"},
    {ShopCategory::CRAFTING, ShopSubCategory::Robots, "oru_store_selectrobots"},
    {ShopCategory::CRAFTING, ShopSubCategory::Food, "oru_store_selectfood"},

    {ShopCategory::AVATAR, ShopSubCategory::Suits, CLOTHES, {4, 5}},
    {ShopCategory::AVATAR, ShopSubCategory::Bottoms, CLOTHES, {4, 5}},
    {ShopCategory::AVATAR, ShopSubCategory::Accessories, CLOTHES, {6, 7}},
    {ShopCategory::AVATAR, ShopSubCategory::Skins, "oru_store_selectskins"},
    {ShopCategory::AVATAR, ShopSubCategory::Food, "oru_store_selectfood"},
    {ShopCategory::AVATAR, ShopSubCategory::Hair, "oru_store_selecthair"},
    {ShopCategory::AVATAR, ShopSubCategory::Headgear, "oru_store_selectheadset"},
    {ShopCategory::AVATAR, ShopSubCategory::Tops, CLOTHES, {1, 3}},
    {ShopCategory::AVATAR, ShopSubCategory::Boots, CLOTHES, {3, 4}},
    {ShopCategory::AVATAR, ShopSubCategory::Outfit, CLOTHES, {1, 5}},

    {ShopCategory::MUSIC, ShopSubCategory::Accessories, "oru_store_selectaccessories"},
    {ShopCategory::MUSIC, ShopSubCategory::Guitars, "oru_store_selectguitars"},
    {ShopCategory::MUSIC, ShopSubCategory::Keys, "oru_store_selectkeys"},
    {ShopCategory::MUSIC, ShopSubCategory::Drums, "oru_store_selectdrums"},
    {ShopCategory::MUSIC, ShopSubCategory::Songs, "oru_store_selectsongs"},

    {ShopCategory::ESPORTS, ANY_OTHER, CLOTHES, {6, 7}},

    {ShopCategory::PETS, ShopSubCategory::Accessories, CLOTHES, {6, 7}},
    {ShopCategory::PETS, ShopSubCategory::Furniture, CLOTHES, {6, 7}},
    {ShopCategory::PETS, ShopSubCategory::Food, "oru_store_selectfood"},
    {ShopCategory::PETS, ShopSubCategory::Headgear, "oru_store_selectheadset"},
    {ShopCategory::PETS, ShopSubCategory::Toys, "oru_store_selectheadset"},
    {ShopCategory::PETS, ShopSubCategory::Outfit, CLOTHES, {1, 5}},
};

void ShopSFXHandler::PlaySelectItemAudio(const ItemShopData& p_entry) {
    const auto [category, subCategory] = std::pair(p_entry.shopInfo().category, p_entry.shopInfo().subCategory);
    if (category == ShopCategory::PETS) Audio::Play("oru_store_selectheadset");
    const auto sound = std::ranges::find_if(WARE_SOUNDS, [&](const WareSound& p_sound) {
        return p_sound.category == category && (p_sound.subCategory == subCategory || p_sound.subCategory == ANY_OTHER);
    });
    if (sound == std::end(WARE_SOUNDS)) return;
    if (sound->variants.first > 0) PlayOneOf(sound->sound, sound->variants);
    else Audio::Play(sound->sound);
}

void ShopSFXHandler::PlayOneOf(std::string_view p_sound, Variants p_ids) { Audio::Play(Text(p_sound, Random::Int(p_ids.first, p_ids.last + 1))); }

void ShopSFXHandler::PlayOnce(std::string_view p_sound) {
    if (!Audio::IsPlaying(p_sound)) Audio::Play(p_sound);
}

void ShopSFXHandler::PlaySFXSelect() { Audio::Play("oru_store_selectcategory"); }

void ShopSFXHandler::PlaySFXStoreBuy() {
    PlayOnce("oru_store_buy");
    PlaySFXDialog();
}

}  // namespace game
